using System.Runtime.InteropServices;

namespace SrpEngine.Cluster;

/// <summary>One object as the kernels read it: its transform, and where its words, indices and clusters start.</summary>
[Saved]
[StructLayout(LayoutKind.Sequential)]
public struct ClusterPerObjectDataCS
{
    public Matrix4 matrics;
    public int vertexBufferOffset;
    public int indicesBufferOffset;
    public int clusterBufferOffset;
}
