namespace Packer;

/// <summary>Selects the importer by file extension.</summary>
public static class Importers
{
    private static readonly CopyImporter Text = new("text");
    private static readonly CopyImporter Sound = new("sound", static content => SoundFile.Check(content));
    private static readonly CopyImporter Video = new("video", VideoFile.Check);
    private static readonly CopyImporter Font = new("font", static content => new Font(content));
    private static readonly TextureImporter Texture = new();
    private static readonly ModelImporter Model = new();

    private static readonly Dictionary<string, Importer> ByExtension = new()
    {
        [".scene"] = new DataImporter("scene"),
        [".prefab"] = new DataImporter("template"),
        [".asset"] = new DataImporter("data"),
        [".shadervariants"] = new DataImporter("data"),
        [".mat"] = new DataImporter("material"),
        [".shader"] = new ShaderImporter("shader"),
        [".compute"] = new ShaderImporter("compute"),
        [".png"] = Texture,
        [".jpg"] = Texture,
        [".jpeg"] = Texture,
        [".glb"] = Model,
        [".gltf"] = Model,
        [".ogg"] = Sound,
        [".wav"] = Sound,
        [".mp4"] = Video,
        [".webm"] = Video,
        [".atlas"] = new AtlasImporter(),
        [".po"] = new CatalogImporter(),
        [".navmesh"] = new NavMeshImporter(),
        [".groundgrid"] = new GroundGridImporter(),
        [".visibility"] = new VisibilityImporter(),
        [".ttf"] = Font,
        [".otf"] = Font,
        [".ttc"] = Font,
    };

    public static Importer For(SourceFile file) => ByExtension.GetValueOrDefault(file.Extension, Text);

    /// <summary>Sidecar files, documentation, and what editors, systems and the developer tools leave behind, which are not packed themselves.</summary>
    public static bool IsHelper(string name) =>
        Path.GetFileName(name) is PackSettings.FileName or TextureSettingsFile.Name or "Resource Recordings.csv" or "Thumbs.db" or "desktop.ini" or [.., '~'] or ['#', .., '#'] ||
        Path.GetExtension(name) is ".md" or ".cs" or ".csproj" or ".bin" or ".swp";
}
