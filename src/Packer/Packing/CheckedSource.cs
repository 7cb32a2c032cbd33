namespace Packer;

/// <summary>The asset source used for validation: references resolve to the game's files, and problems become warnings.</summary>
/// <param name="file">The file.</param>
/// <param name="stored">What is read of it.</param>
/// <param name="check">Where that is kept for other files.</param>
internal sealed class CheckedSource(SourceFile file, StoredObject stored, DataCheck check) : PackerSource(file)
{
    /// <summary>How many objects a file may have for a warning to name them.</summary>
    private const int MaxNames = 8;

    private readonly HashSet<string> reported = [];

    /// <summary>Where the questions and warnings about the file are recorded.</summary>
    public BundleInputs Inputs { get; } = check.InputsOf(file);

    /// <summary>The source text, which only problems need; null if an importer has written the data.</summary>
    private DataText? Text => field ??= DataImporter.TextOf(File);

    public override void Publish(EngineObject asset) => check.Publish(stored, asset);

    protected override EngineObject? FindAsset(string link, Type type, int offset)
    {
        var wanted = typeof(Component).IsAssignableFrom(type) ? typeof(GameObject) : type;
        var part = StoredObject.Split(link).Part;
        if (Inputs.Resolve(link, File, () => Text?.LineOf(link)) is not { } target)
            return Warn(offset, $"there is no file '{link}'");
        // The bundle doesn't depend on such a file, so neither may the warning depend on what is in it.
        if (target.Bundle != File.Bundle && !StoredSource.IsFileName(link))
            return Warn(offset, $"'{link}' needs its extension, or the bundle '{target.Bundle}' won't be opened for it");
        var asset = check.Find(target);
        if (asset.Find(wanted, part) is not { } found)
            return Warn(offset, part is null ? $"'{link}' is no {type.Name}{RemedyFor(target, type)}" : $"there is no {type.Name} '{link}'{NamesIn(asset, wanted)}");
        if (check.IsIncomplete(found))
            return Warn(offset, $"'{link}' can't be a part of itself");
        if (check.Make(target, found) is not { } made || !wanted.IsInstanceOfType(made))
            return null;
        return wanted == type ? made : ((GameObject)made).GetComponent(type).OrNull() ?? Warn(offset, $"'{link}' has no {type.Name}");
    }

    public override Shader? FindShader(string name) => check.FindShader(name, File);

    /// <summary>A problem is reported where it comes first.</summary>
    public override void Report(int offset, string problem)
    {
        if (reported.Add(problem))
            Inputs.Warn(File, Text?.LineAt(offset), problem);
    }

    /// <summary>Reports a normal map that would be converted like a colour.</summary>
    public void CheckLinear(string link, int offset)
    {
        if (FindImage(link) is { } image && !TextureSettingsFile.Read(image, Inputs).Linear)
            Report(offset, $"'{link}' is a normal map, so {TextureSettingsFile.Name} beside it has to say \"linear\": true");
    }

    /// <summary>Reports an image that is to repeat and doesn't, since its settings only call it a sprite.</summary>
    public void CheckRepeated(string link, int offset)
    {
        if (FindImage(link) is { } image && TextureSettingsFile.Read(image, Inputs) is { Sprite: true, HasWrap: false })
            Report(offset, $"'{link}' is a sprite, so it only repeats if {TextureSettingsFile.Name} beside it says \"wrap\": \"Repeat\"");
    }

    private SourceFile? FindImage(string link) => Inputs.Find(link, File) is { } file && Importers.For(file) is TextureImporter ? file : null;

    /// <summary>The setting that makes an image what is asked for.</summary>
    private static string RemedyFor(SourceFile target, Type type)
    {
        var setting = type == typeof(Sprite) ? "\"sprite\": true" : type == typeof(Cubemap) ? "\"cube\": true" : type == typeof(Texture3D) ? "\"slices\"" : null;
        return setting is not null && Importers.For(target) is TextureImporter ? $"; {TextureSettingsFile.Name} beside it has to say {setting}" : "";
    }

    private static string NamesIn(StoredAsset stored, Type type)
    {
        var names = stored.Objects.Where(item => item.Kind.Fits(type)).Select(static item => $"'{item.Name}'").ToArray();
        return names.Length is > 0 and <= MaxNames ? $", but {string.Join(", ", names)}" : "";
    }

    private EngineObject? Warn(int offset, string problem)
    {
        Report(offset, problem);
        return null;
    }
}
