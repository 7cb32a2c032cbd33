using System.Numerics;

namespace Brennik;

/// <summary>Keeps one batch of footprints for each material. The batches go with their scene, whose clock their prints fade by.</summary>
public sealed class FootprintManager : Singleton<FootprintManager>, IDisposable
{
    private const int PrintsPerMaterial = 64;

    private readonly Dictionary<Material, FootprintMesh> footprintMeshes = [];

    /// <summary>Adds a print at a position, in the plane of two world directions of unit length.</summary>
    public void AddFootprint(Vector3 pos, Vector3 fwd, Vector3 rht, Footprint footprint)
    {
        var material = footprint.Material;
        if (material == null)
        {
            Log.Error($"The footprint '{footprint.Name}' has no material.", footprint);
            return;
        }

        if (!footprintMeshes.TryGetValue(material, out var batch) || batch == null)
        {
            footprintMeshes[material] = batch = new GameObject("Footprint: " + material.Name).AddComponent<FootprintMesh>();
            batch.Initialize(PrintsPerMaterial, material);
        }

        batch.AddFootprint(pos, fwd, rht, footprint);
    }

    public void Dispose()
    {
        foreach (var batch in footprintMeshes.Values)
            EngineObject.DestroyNow(batch.OrNull()?.GameObject);
    }
}
