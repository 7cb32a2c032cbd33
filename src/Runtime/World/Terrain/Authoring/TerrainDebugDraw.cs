using System.Numerics;

namespace SrpEngine.Terrain;

/// <summary>Holds debug geometry for authoring tools; the game draws none of it.</summary>
public sealed class TerrainDebugDraw : Behaviour
{
    public static readonly List<Bounds> drawBoundsList = [];
    public static readonly List<Vector3> drawNormalList = [];

    public float drawRadius;
}
