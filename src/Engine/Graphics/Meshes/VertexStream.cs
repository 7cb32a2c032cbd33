using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>One channel of all vertices of a mesh.</summary>
internal sealed class VertexStream(int components, VertexAttribType type, bool normalized)
{
    public int Components { get; } = components;

    public VertexAttribType Type { get; } = type;

    public bool Normalized { get; } = normalized;

    public byte[] Data { get; private set; } = [];

    public int Length { get; private set; }

    public int Stride => Components * (Type == VertexAttribType.Float ? 4 : 1);

    public ReadOnlySpan<byte> Bytes => Data.AsSpan(0, Length);

    /// <summary>Copies the values, into the same memory if they fit.</summary>
    public void Set<T>(ReadOnlySpan<T> values) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(values);
        if (Data.Length < bytes.Length)
            Data = new byte[bytes.Length];
        bytes.CopyTo(Data);
        Length = bytes.Length;
    }

    public ReadOnlySpan<T> As<T>() where T : unmanaged => MemoryMarshal.Cast<byte, T>(Bytes);
}
