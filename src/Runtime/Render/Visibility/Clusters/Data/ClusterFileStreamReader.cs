using System.Runtime.InteropServices;

namespace SrpEngine.Cluster;

/// <summary>Reads and writes the mesh blob: a header, the indices, then the packed vertex words, all little-endian.</summary>
public static class ClusterFileStreamReader
{
    private const int HeaderSize = 20, WordSize = 4;

    /// <summary>Without an asset the mesh is empty.</summary>
    /// <exception cref="InvalidDataException">The blob is shorter than its header says.</exception>
    public static void ReadStaticMeshAsset(TextAsset? textAsset, out int[] indices, out uint[] vertices, out uint verticesCount, out float verticesScale, out float uvScale)
    {
        (indices, vertices, verticesCount, verticesScale, uvScale) = ([], [], 0, 1f, 1f);
        if (textAsset == null)
            return;
        ReadOnlySpan<byte> blob = textAsset.Bytes;
        if (blob.Length < HeaderSize)
            throw new InvalidDataException($"its mesh blob has only {blob.Length} bytes");
        var header = MemoryMarshal.Read<Header>(blob);
        if (header.IndexCount < 0 || header.WordCount < 0 || HeaderSize + WordSize * ((long)header.IndexCount + header.WordCount) > blob.Length)
            throw new InvalidDataException($"its mesh blob of {blob.Length} bytes can't hold {header.IndexCount} indices and {header.WordCount} vertex words");
        indices = [.. MemoryMarshal.Cast<byte, int>(blob.Slice(HeaderSize, WordSize * header.IndexCount))];
        vertices = [.. MemoryMarshal.Cast<byte, uint>(blob.Slice(HeaderSize + WordSize * header.IndexCount, WordSize * header.WordCount))];
        (verticesCount, verticesScale, uvScale) = (header.VerticesCount, header.VerticesScale, header.UvScale);
    }

    public static byte[] Write(ReadOnlySpan<int> indices, ReadOnlySpan<uint> vertices, float verticesScale, float uvScale)
    {
        var header = new Header((uint)(vertices.Length / ClusterCore.WordsPerVertex), verticesScale, uvScale, indices.Length, vertices.Length);
        return [.. MemoryMarshal.AsBytes(new ReadOnlySpan<Header>(in header)), .. MemoryMarshal.AsBytes(indices), .. MemoryMarshal.AsBytes(vertices)];
    }

    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct Header(uint VerticesCount, float VerticesScale, float UvScale, int IndexCount, int WordCount);
}
