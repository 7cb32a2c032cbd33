using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A vertex in the bind pose. Its layout matches SourceVertex in Skinning.compute.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct SkinVertex
{
    public Vector4 Position;
    public Vector4 Normal;
    public Vector4 Tangent;

    /// <summary>Valid palette indices, with weights that add up to 1.</summary>
    public BoneWeight Influences;

    public readonly int Bone(int influence) => influence switch
    {
        0 => Influences.Bone0,
        1 => Influences.Bone1,
        2 => Influences.Bone2,
        _ => Influences.Bone3,
    };
}
