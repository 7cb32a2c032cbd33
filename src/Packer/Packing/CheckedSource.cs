namespace Packer;

/// <summary>The asset source used for validation: references resolve to the game's files, and problems become warnings.</summary>
internal sealed class CheckedSource(SourceFile file, DataCheck check) : PackerSource(file)
{
    private readonly BundleInputs inputs = check.InputsOf(file);

    /// <summary>The source text, which only problems need; null for models.</summary>
    private DataText? Text => field ??= File.Extension is ".glb" or ".gltf" ? null : DataImporter.Parse(File);

    protected override EngineObject? FindAsset(string link, Type type)
    {
        var wanted = typeof(Component).IsAssignableFrom(type) ? typeof(GameObject) : type;
        var part = StoredObject.Split(link).Part;
        if (inputs.Resolve(link, File, () => LineOf(link)) is not { } target)
            return Warn(link, $"there is no file '{link}'");
        // The bundle doesn't depend on such a file, so neither may the warning depend on what is in it.
        if (target.Bundle != File.Bundle && !StoredSource.IsFileName(link))
            return Warn(link, $"'{link}' needs its extension, or the bundle '{target.Bundle}' won't be opened for it");
        if (check.Find(target).Find(wanted, part) is null)
            return Warn(link, part is null ? $"'{link}' is no {type.Name}" : $"there is no {type.Name} '{link}'");
        if (part is not null)
            return null;
        if (check.Make(target) is not GameObject prefab || wanted == type)
            return check.Make(target);
        return prefab.GetComponent(type).OrNull() ?? Warn(link, $"'{link}' has no {type.Name}");
    }

    public override Shader? FindShader(string name) => check.FindShader(name, File);

    public override void Report(int offset, string problem) => inputs.Warn(File, Text?.LineAt(offset), problem);

    private int? LineOf(string link) => Text?.LineOf(link);

    private EngineObject? Warn(string link, string problem)
    {
        inputs.Warn(File, LineOf(link), problem);
        return null;
    }
}
