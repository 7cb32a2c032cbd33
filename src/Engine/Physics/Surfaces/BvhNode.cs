using System.Numerics;
using System.Runtime.Intrinsics;

namespace Engine;

/// <summary>A BVH node: the boxes of eight children as a structure of arrays, for one SIMD slab test.</summary>
internal struct BvhNode
{
    public const int Width = 8;

    /// <summary>A node without children.</summary>
    public static readonly BvhNode Empty = new()
    {
        MinX = Vector256.Create(float.PositiveInfinity),
        MinY = Vector256.Create(float.PositiveInfinity),
        MinZ = Vector256.Create(float.PositiveInfinity),
        MaxX = Vector256.Create(float.NegativeInfinity),
        MaxY = Vector256.Create(float.NegativeInfinity),
        MaxZ = Vector256.Create(float.NegativeInfinity),
    };

    public Vector256<float> MinX, MinY, MinZ, MaxX, MaxY, MaxZ;

    /// <summary>The index of another node, or the complement of a leaf: its first triangle × 8 + their number − 1.</summary>
    public Vector256<int> Content;

    public void Set(int child, Vector3 min, Vector3 max, int content)
    {
        MinX = MinX.WithElement(child, min.X);
        MinY = MinY.WithElement(child, min.Y);
        MinZ = MinZ.WithElement(child, min.Z);
        MaxX = MaxX.WithElement(child, max.X);
        MaxY = MaxY.WithElement(child, max.Y);
        MaxZ = MaxZ.WithElement(child, max.Z);
        Content = Content.WithElement(child, content);
    }
}
