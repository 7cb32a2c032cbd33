namespace Packer;

/// <summary>Bakes a ".visibility" file into the data of scene LOD, visibility cells, parked objects and clusters, each a named object.</summary>
public sealed class VisibilityImporter : BakeImporter
{
    public override IReadOnlyList<string> Kinds { get; } = ["data", "mesh", "text"];

    public override IReadOnlyList<ImportedObject> Import(SourceFile file, GameFiles game)
    {
        var settings = VisibilitySettings.Load(file);
        var roots = LoadScene(file, settings.Scene, game);
        var scene = new SceneObjects(roots, settings.Reach);
        var lods = new LodBaker(file, settings);
        List<ImportedObject> objects =
        [
            Store("Objects", scene.Table, game),
            Store("Lods", lods.Bake(scene.Models), game),
            Store("Animators", scene.BakeAnimators(settings.CullScreenSize), game),
            Store("Effects", scene.BakeEffects(), game),
            Store("Cells", new CellBaker(scene, settings).Bake(), game),
            .. lods.Meshes,
        ];
        if (scene.FindRoot("Clusters") is { } clustered)
        {
            const string blobName = "Cluster mesh";
            var clusters = new ClusterBaker().Bake(SceneObjects.MeshRenderersBelow(clustered), out var blob);
            clusters.textAsset = new TextAsset(blob) { Name = $"{file.AssetName}#{blobName}" };
            objects.Add(Store("Clusters", clusters, game));
            objects.Add(new ImportedObject("text", blobName, blob, []));
        }
        return objects;
    }

    /// <summary>Stores a data asset in which each referenced object bears its link as its name.</summary>
    private static ImportedObject Store(string name, DataAsset asset, GameFiles game)
    {
        var links = new SortedSet<string>(StringComparer.Ordinal);
        var writer = new DataWriter
        {
            LinkOf = referenced =>
            {
                if ((referenced is Shader ? game.Shaders.GetValueOrDefault(referenced.Name) : game.Find(referenced.Name)) is { } target)
                    links.Add(target.AssetName);
                return referenced.Name;
            },
        };
        SavedType.Of(asset.GetType()).Write(writer, asset);
        return new ImportedObject("data", name, writer.ToBytes(), [.. links]);
    }
}
