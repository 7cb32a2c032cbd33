namespace Packer;

/// <summary>An importer that bakes its assets from a scene. It runs on the main thread.</summary>
public abstract class BakeImporter : Importer
{
    /// <summary>The roots of the scene that a file names.</summary>
    private protected static IReadOnlyList<GameObject> LoadScene(SourceFile file, string name, BundleInputs inputs) =>
        LoadScene(file, name, inputs, new SceneLoader(inputs));

    /// <inheritdoc cref="LoadScene(SourceFile, string, BundleInputs)"/>
    private protected static IReadOnlyList<GameObject> LoadScene(SourceFile file, string name, BundleInputs inputs, SceneLoader loader) =>
        inputs.Resolve(name, file) is { Extension: ".scene" } scene
            ? loader.Load(scene)
            : throw new PackException($"{file.FullPath}: there is no scene '{name}'");

    private protected static FloorPlan Plan(SourceFile file, BakeSettings settings, BundleInputs inputs)
    {
        var plan = new FloorPlan(SceneColliders.Collect(LoadScene(file, settings.Scene, inputs)), settings);
        if (plan.Regions.Count == 0)
            inputs.Warn(file, null, $"'{settings.Scene}' has no ground to walk on: no collider or terrain on the layer Walkable");
        return plan;
    }
}
