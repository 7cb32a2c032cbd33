namespace Packer;

/// <summary>An importer that bakes its assets from a scene. It runs on the main thread.</summary>
public abstract class BakeImporter : Importer
{
    private protected static FloorPlan Plan(SourceFile file, BakeSettings settings, BundleInputs inputs)
    {
        var plan = new FloorPlan(SceneColliders.Collect(new SceneLoader(inputs).Load(settings.Scene, file)), settings);
        if (plan.Regions.Count == 0)
            inputs.Warn(file, null, $"'{settings.Scene}' has no ground to walk on: no collider or terrain on the layer Walkable");
        return plan;
    }
}
