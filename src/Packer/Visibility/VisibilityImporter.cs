/*
 * Loads the settings and the scene they name, passes the scene's objects to the bakers and returns
 * their results as named objects. Store turns each baked DataAsset into bytes plus the list of
 * assets it links to. The reduced meshes follow as objects of their own. Clusters are baked only
 * if the scene has a root called "Clusters", and their blob is kept as a separate text object.
 */
namespace Packer;

/// <summary>Bakes a ".visibility" file into the data of scene LOD, visibility cells, parked objects and clusters, each a named object.</summary>
public sealed class VisibilityImporter : BakeImporter
{
    public override IReadOnlyList<string> Kinds { get; } = ["data", "mesh", "text"];

    public override IReadOnlyList<ImportedObject> Import(SourceFile file, BundleInputs inputs)
    {
        var settings = VisibilitySettings.Load(file);
        var loader = new SceneLoader(inputs);
        var scene = new SceneObjects(loader.Load(settings.Scene, file), settings.Reach);
        var lods = new LodBaker(file, settings, loader);
        List<ImportedObject> objects =
        [
            Store("Objects", scene.Table, file, inputs),
            Store("Lods", lods.Bake(scene.Models), file, inputs),
            Store("Animators", scene.BakeAnimators(settings.CullScreenSize), file, inputs),
            Store("Effects", scene.BakeEffects(), file, inputs),
            Store("Cells", new CellBaker(scene, settings).Bake(), file, inputs),
            .. lods.Meshes,
        ];
        if (scene.FindRoot("Clusters") is { } clustered)
        {
            const string blobName = "Cluster mesh";
            var clusters = new ClusterBaker(file, loader, inputs).Bake(SceneObjects.MeshRenderersBelow(clustered), out var blob);
            // The asset holds no more of the blob than this name. The constant blobName also names
            // the text object below, so the two stay in step.
            clusters.textAsset = new TextAsset(blob) { Name = $"{file.AssetName}#{blobName}" };
            objects.Add(Store("Clusters", clusters, file, inputs));
            objects.Add(new ImportedObject("text", blobName, blob, []));
        }
        return objects;
    }

    /// <summary>Stores a data asset in which each referenced object bears its link as its name.</summary>
    private static ImportedObject Store(string name, DataAsset asset, SourceFile file, BundleInputs inputs)
    {
        // The set drops repeated links and puts them in ordinal order, which doesn't depend on the
        // culture.
        var links = new SortedSet<string>(StringComparer.Ordinal);
        var writer = new DataWriter
        {
            LinkOf = referenced =>
            {
                // Only a target that is found becomes a link of the object, whereas the
                // reference's name is written either way.
                if ((referenced is Shader ? inputs.FindShader(referenced.Name, file) : inputs.Find(referenced.Name, file)) is { } target)
                    links.Add(target.AssetName);
                return referenced.Name;
            },
        };
        SavedType.Of(asset.GetType()).Write(writer, asset);
        return new ImportedObject("data", name, writer.ToBytes(), [.. links]);
    }
}
