using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The outcome of a finished read-back. Its data is valid only during the callback.</summary>
public readonly struct ReadbackResult
{
    private readonly ReadOnlyMemory<byte> data;

    internal ReadbackResult(ReadOnlyMemory<byte> data, bool hasError)
    {
        this.data = data;
        HasError = hasError;
    }

    /// <summary>The buffer had been destroyed when it was to be read, or the GPU was lost; there is no data.</summary>
    public bool HasError { get; }

    public ReadOnlySpan<T> GetData<T>() where T : unmanaged => MemoryMarshal.Cast<byte, T>(data.Span);
}
