using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The four bones that influence a vertex, and their weights.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct BoneWeight
{
    public int Bone0, Bone1, Bone2, Bone3;
    public Vector4 Weights;
}
