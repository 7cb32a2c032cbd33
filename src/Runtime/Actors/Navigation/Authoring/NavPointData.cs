using System.Numerics;

namespace Game.NavPath;

/// <summary>A point of an authored path network.</summary>
[Saved]
public struct NavPointData
{
    public int index;
    public Vector3 position;
}
