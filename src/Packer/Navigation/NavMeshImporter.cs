namespace Packer;

/// <summary>Bakes a ".navmesh" file into <see cref="NavMeshData"/>.</summary>
public sealed class NavMeshImporter : BakeImporter
{
    public override IReadOnlyList<string> Kinds { get; } = ["data"];

    public override IReadOnlyList<ImportedObject> Import(SourceFile file, BundleInputs inputs)
    {
        var plan = Plan(file, BakeSettings.Load<BakeSettings>(file), inputs);
        return [new ImportedObject("data", file.Title, SavedData.Write(NavMeshBaker.Bake(plan.Regions)), [])];
    }
}
