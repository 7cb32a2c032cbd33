namespace Packer;

/// <summary>An importer that bakes its asset from the colliders of a scene.</summary>
public abstract class BakeImporter : Importer
{
    /// <summary>Whether a change to this file can change what is baked.</summary>
    internal static bool IsInput(SourceFile file) => file.Extension is ".scene" or ".prefab" or ".glb" or ".gltf";

    private protected static FloorPlan Plan(SourceFile file, BakeSettings settings, GameFiles game)
    {
        if (game.Find(settings.Scene) is not { Extension: ".scene" } scene)
            throw new PackException($"{file.FullPath}: there is no scene '{settings.Scene}'");
        var plan = new FloorPlan(new ColliderLoader(game).Load(scene), settings);
        if (plan.Regions.Count == 0)
            game.Warn(file, null, $"'{settings.Scene}' has no collider to walk on");
        return plan;
    }
}
