using System.Numerics;

namespace SrpEngine.Terrain;

// Fits the instances to the ground: from the heightmap on a GPU-driven layer, by ray casts on others.
public sealed partial class TerrainDetailObj
{
    private const float RayStartHeight = 10000f;

    private static readonly RayHit[] raycastHit = new RayHit[8];

    /// <summary>The highest collider at a point; negative infinity if there is none.</summary>
    public static float GetHeightRayCast(float posX, float posZ)
    {
        var count = Physics.RaycastAll(new Vector3(posX, RayStartHeight, posZ), -Vector3.UnitY, raycastHit, float.PositiveInfinity, Physics.AllLayers);
        var height = float.NegativeInfinity;
        foreach (var hit in raycastHit.AsSpan(0, count))
            height = MathF.Max(height, hit.Point.Y);

        // The hits would keep their colliders alive.
        Array.Clear(raycastHit);
        return height;
    }

    /// <summary>Snaps the instances of a GPU-driven layer to the heightmap, if their placement has changed.</summary>
    public void TryFixtoBackground()
    {
        if (!isInGPUTerrain || !isDirty)
            return;
        for (var i = 0; i < positions.Count; i++)
            positions[i] = positions[i] with { Y = terrainData!.GetHeight(positions[i].X, positions[i].Z, useHigherSample: true) };
    }

    public Vector3 GetNormal(Vector3 posWS) => new Vector3(GetDrop(posWS, Vector3.UnitX), 1f, GetDrop(posWS, Vector3.UnitZ)).Normalized();

    /// <summary>How far the ground one step away lies below a point; 0 beyond the ground's edge.</summary>
    private float GetDrop(Vector3 posWS, Vector3 step)
    {
        var point = posWS + step - (isInGPUTerrain ? spwanOrignalPosWS : Vector3.Zero);
        var height = isInGPUTerrain ? terrainData!.GetHeight(point.X, point.Z, useHigherSample: false) : GetHeightRayCast(point.X, point.Z);
        return float.IsFinite(height) ? point.Y - height : 0f;
    }
}
