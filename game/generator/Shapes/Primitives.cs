/*
 * Copies arrays into new buffer views of the glTF model that owns a primitive, and hangs accessors
 * over them on that primitive: vertex attributes in one method, triangle indices in the other.
 * Both climb from the primitive through its mesh to the model root, so the primitive must already
 * belong to a mesh there.
 */
using System.Runtime.InteropServices;
using SharpGLTF.Memory;
using SharpGLTF.Schema2;

namespace Generator;

/// <summary>Fills glTF primitives.</summary>
public static class Primitives
{
    public static void SetAttribute<T>(
        this MeshPrimitive primitive, string name, T[] values, DimensionType dimensions, EncodingType encoding = EncodingType.FLOAT, bool normalized = false)
        where T : unmanaged
    {
        var root = primitive.LogicalParent.LogicalParent;
        var view = root.UseBufferView(MemoryMarshal.AsBytes<T>(values).ToArray(), 0, null, 0, BufferMode.ARRAY_BUFFER);
        var data = root.CreateAccessor();
        data.SetVertexData(view, 0, values.Length, new AttributeFormat(dimensions, encoding, normalized));
        primitive.SetVertexAccessor(name, data);
    }

    public static void SetTriangles(this MeshPrimitive primitive, int[] indices, int vertexCount)
    {
        var root = primitive.LogicalParent.LogicalParent;
        // The highest index is vertexCount - 1, so 65535 vertices still fit 16 bits and stay clear
        // of 65535, which glTF reserves.
        var small = vertexCount <= ushort.MaxValue;
        var bytes = small ? MemoryMarshal.AsBytes<ushort>(indices.Select(i => (ushort)i).ToArray()) : MemoryMarshal.AsBytes<int>(indices);
        var view = root.UseBufferView(bytes.ToArray(), 0, null, 0, BufferMode.ELEMENT_ARRAY_BUFFER);
        var accessor = root.CreateAccessor();
        accessor.SetIndexData(view, 0, indices.Length, small ? IndexEncodingType.UNSIGNED_SHORT : IndexEncodingType.UNSIGNED_INT);
        primitive.SetIndexAccessor(accessor);
        primitive.DrawPrimitiveType = PrimitiveType.TRIANGLES;
    }
}
