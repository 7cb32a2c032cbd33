using System.Numerics;
using System.Runtime.Intrinsics;

namespace Engine;

/// <summary>Eight boxes side by side, so that one pass tests them all, with what each of them holds.</summary>
internal struct WideBox
{
    public const int Width = 8;

    /// <summary>Boxes that nothing meets.</summary>
    public static readonly WideBox Empty = new()
    {
        MinX = Vector256.Create(float.PositiveInfinity),
        MinY = Vector256.Create(float.PositiveInfinity),
        MinZ = Vector256.Create(float.PositiveInfinity),
        MaxX = Vector256.Create(float.NegativeInfinity),
        MaxY = Vector256.Create(float.NegativeInfinity),
        MaxZ = Vector256.Create(float.NegativeInfinity),
    };

    public Vector256<float> MinX, MinY, MinZ, MaxX, MaxY, MaxZ;

    /// <summary>The index of another wide box, or the complement of a leaf: its first triangle × 8 + their number − 1.</summary>
    public Vector256<int> Content;

    public void Set(int place, Vector3 min, Vector3 max, int content)
    {
        MinX = MinX.WithElement(place, min.X);
        MinY = MinY.WithElement(place, min.Y);
        MinZ = MinZ.WithElement(place, min.Z);
        MaxX = MaxX.WithElement(place, max.X);
        MaxY = MaxY.WithElement(place, max.Y);
        MaxZ = MaxZ.WithElement(place, max.Z);
        Content = Content.WithElement(place, content);
    }
}
