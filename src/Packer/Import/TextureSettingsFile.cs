using System.IO.Enumeration;

namespace Packer;

/// <summary>
/// The file "textures.json", which holds settings for the images beside it, by names or patterns: { "*-normal.*": { "linear": true } }.
/// Later entries change what earlier ones say.
/// </summary>
internal static class TextureSettingsFile
{
    public const string Name = "textures.json";

    /// <summary>The settings of an image.</summary>
    public static TextureSettings Read(SourceFile image, BundleInputs inputs)
    {
        var settings = new TextureSettings();
        var path = Path.Join(Path.GetDirectoryName(image.FullPath), Name);
        inputs.DependOn(path);
        if (!File.Exists(path))
            return settings;
        var problems = SettingsContext.Open(new SourceFile(Name, path, ""), out var reader);
        for (var end = reader.EnterObject(); reader.Position < end;)
        {
            if (Fits(reader.Name(), image))
                SavedType.Of(typeof(TextureSettings)).Read(reader, settings, problems);
            else
                reader.Skip();
        }
        return settings;
    }

    /// <summary>
    /// Warns of names in a settings file that no image beside it has, since they may be misspelt. If the file names all the images that are
    /// there, the others are only left over from images that are gone. Patterns such as "*-normal.png" may be the same in all folders.
    /// </summary>
    public static void CheckNames(SourceFile settings, IReadOnlyList<SourceFile> beside, Action<string> warn)
    {
        DataText text;
        try
        {
            text = DataImporter.Parse(settings);
        }
        catch (PackException)
        {
            return; // the images that need it fail, with the same message
        }
        var reader = new DataReader(text.Data);
        var lines = new Dictionary<string, int>();
        for (var end = reader.Tag == DataTag.Object ? reader.EnterObject() : 0; reader.Position < end; reader.Skip())
            lines.TryAdd(reader.Name(), text.LineAt(reader.Position - reader.Start));
        var images = beside.Where(static file => Importers.For(file) is TextureImporter).ToArray();
        if (images.All(image => lines.Keys.Any(name => Path.GetFileNameWithoutExtension(name) != "*" && Fits(name, image))))
            return;
        foreach (var (name, line) in lines)
        {
            if (!Path.GetFileNameWithoutExtension(name).Contains('*') && !images.Any(image => Fits(name, image)))
                warn($"{settings.FullPath}:{line}: no image beside it fits '{name}'");
        }
    }

    private static bool Fits(string name, SourceFile image) => FileSystemName.MatchesSimpleExpression(name, Path.GetFileName(image.Name));
}
