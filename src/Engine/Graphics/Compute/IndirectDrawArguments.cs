using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The five integers that an indirect draw reads from its argument buffer.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct IndirectDrawArguments(uint IndexCount, uint InstanceCount, uint IndexStart, int BaseVertex, uint StartInstance)
{
    public const int ByteCount = 20;

    /// <summary>The arguments that draw a whole sub-mesh.</summary>
    public static IndirectDrawArguments For(Mesh mesh, int subMesh = 0, int instanceCount = 0)
    {
        var range = mesh.GetSubMesh(subMesh);
        return new IndirectDrawArguments((uint)range.IndexCount, (uint)instanceCount, (uint)range.IndexStart, range.BaseVertex, 0);
    }
}
