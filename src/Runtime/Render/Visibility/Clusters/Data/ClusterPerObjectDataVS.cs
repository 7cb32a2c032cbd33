using System.Numerics;
using System.Runtime.InteropServices;

namespace SrpEngine.Cluster;

/// <summary>One object as the vertex shaders read it: <see cref="ClusterPerObjectDataCS"/> and its lightmap region.</summary>
[Saved]
[StructLayout(LayoutKind.Sequential)]
public struct ClusterPerObjectDataVS
{
    public Matrix4 matrics;
    public int vertexBufferOffset;
    public int indicesBufferOffset;
    public int clusterBufferOffset;

    /// <summary>The slice of the lightmap array.</summary>
    public int lightmapIndex;
    public Vector4 lightmapST;
}
