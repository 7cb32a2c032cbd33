namespace Packer;

/// <summary>The asset source used for validation: references resolve to the game's files, and problems become warnings.</summary>
internal sealed class CheckedSource(SourceFile file, DataCheck check) : PackerSource(file)
{
    /// <summary>How many objects a file may have for a warning to name them.</summary>
    private const int MaxNames = 8;

    private readonly BundleInputs inputs = check.InputsOf(file);

    /// <summary>The source text, which only problems need; null if an importer has written the data.</summary>
    private DataText? Text => field ??= DataImporter.TextOf(File);

    protected override EngineObject? FindAsset(string link, Type type)
    {
        var wanted = typeof(Component).IsAssignableFrom(type) ? typeof(GameObject) : type;
        var part = StoredObject.Split(link).Part;
        if (inputs.Resolve(link, File, () => LineOf(link)) is not { } target)
            return Warn(link, $"there is no file '{link}'");
        // The bundle doesn't depend on such a file, so neither may the warning depend on what is in it.
        if (target.Bundle != File.Bundle && !StoredSource.IsFileName(link))
            return Warn(link, $"'{link}' needs its extension, or the bundle '{target.Bundle}' won't be opened for it");
        var stored = check.Find(target);
        if (stored.Find(wanted, part) is not { } found)
            return Warn(link, part is null ? $"'{link}' is no {type.Name}{RemedyFor(target, type)}" : $"there is no {type.Name} '{link}'{NamesIn(stored, wanted)}");
        if (check.Make(target, found) is not { } asset || !wanted.IsInstanceOfType(asset))
            return null;
        return wanted == type ? asset : ((GameObject)asset).GetComponent(type).OrNull() ?? Warn(link, $"'{link}' has no {type.Name}");
    }

    public override Shader? FindShader(string name) => check.FindShader(name, File);

    public override void Report(int offset, string problem) => inputs.Warn(File, Text?.LineAt(offset), problem);

    /// <summary>The setting that makes an image what is asked for.</summary>
    private static string RemedyFor(SourceFile target, Type type)
    {
        var setting = type == typeof(Sprite) ? "\"sprite\": true" : type == typeof(Cubemap) ? "\"cube\": true" : type == typeof(Texture3D) ? "\"slices\"" : null;
        return setting is not null && Importers.For(target) is TextureImporter ? $"; {TextureImporter.SettingsFile} beside it has to say {setting}" : "";
    }

    private static string NamesIn(StoredAsset stored, Type type)
    {
        var names = stored.Objects.Where(item => item.Kind.Fits(type)).Select(static item => $"'{item.Name}'").ToArray();
        return names.Length is > 0 and <= MaxNames ? $", but {string.Join(", ", names)}" : "";
    }

    private int? LineOf(string link) => Text?.LineOf(link);

    private EngineObject? Warn(string link, string problem)
    {
        inputs.Warn(File, LineOf(link), problem);
        return null;
    }
}
