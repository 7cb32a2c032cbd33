namespace Packer;

/// <summary>The asset source used for validation: references resolve to the game's files, and problems become warnings.</summary>
/// <param name="file">The file.</param>
/// <param name="text">Its text form; null for models.</param>
/// <param name="game">All files.</param>
/// <param name="check">Loads the prefabs and materials that the file depends on.</param>
internal sealed class CheckedSource(SourceFile file, DataText? text, GameFiles game, DataCheck check) : PackerSource(file)
{
    public override EngineObject? Find(string link, Type type)
    {
        if (type == typeof(Shader) && Shader.Find(link).OrNull() is { } builtIn)
            return builtIn;
        var wanted = typeof(Component).IsAssignableFrom(type) ? typeof(GameObject) : type;
        if (game.Find(link) is not { } target)
            game.Warn(File, text?.LineOf(link), $"there is no file '{link}'");
        else if (!Importers.For(target).Kinds.Any(kind => AssetKinds.Find(kind)!.Fits(wanted)))
            game.Warn(File, text?.LineOf(link), $"'{link}' is no {type.Name}");
        else if (!link.Contains('#'))
            return check.Make(target) is GameObject prefab && wanted != type ? prefab.GetComponent(type) : check.Make(target);
        else if (!HasPart(target, link[(link.IndexOf('#') + 1)..], wanted))
            game.Warn(File, text?.LineOf(link), $"there is no {type.Name} '{link}'");
        return null;
    }

    private bool HasPart(SourceFile target, string part, Type type) =>
        check.ObjectsOf(target).Any(item => item.Name.Equals(part, StringComparison.OrdinalIgnoreCase) && AssetKinds.Find(item.Kind)!.Fits(type));

    public override void Report(int offset, string problem) => game.Warn(File, text?.LineAt(offset), problem);
}
