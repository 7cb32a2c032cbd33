using System.Text.Json;

namespace Packer;

/// <summary>An importer that bakes its assets from a scene. It runs on the main thread.</summary>
public abstract class BakeImporter : Importer
{
    /// <summary>Whether a change to this file can change what is baked.</summary>
    internal static bool IsInput(SourceFile file) => file.Extension is ".scene" or ".prefab" or ".glb" or ".gltf" or ".mat";

    /// <exception cref="PackException">The file can't be read.</exception>
    internal static T? ReadSettings<T>(SourceFile file)
    {
        try
        {
            return JsonSerializer.Deserialize<T>(file.Read(), PackSettings.Options);
        }
        catch (JsonException e)
        {
            throw new PackException($"{file.FullPath}:{e.LineNumber + 1}: {e.Message.Split(" Path:")[0]}");
        }
    }

    /// <summary>The roots of the scene that a file names.</summary>
    private protected static IReadOnlyList<GameObject> LoadScene(SourceFile file, string name, GameFiles game) =>
        game.Find(name) is { Extension: ".scene" } scene
            ? new SceneLoader(game).Load(scene)
            : throw new PackException($"{file.FullPath}: there is no scene '{name}'");

    private protected static FloorPlan Plan(SourceFile file, BakeSettings settings, GameFiles game)
    {
        var plan = new FloorPlan(SceneColliders.Collect(LoadScene(file, settings.Scene, game)), settings);
        if (plan.Regions.Count == 0)
            game.Warn(file, null, $"'{settings.Scene}' has no collider to walk on");
        return plan;
    }
}
