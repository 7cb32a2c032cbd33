using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Structs that consist of floats: vectors, matrices, bounds.</summary>
internal class FloatsFormat<T> : ValueFormat where T : unmanaged
{
    private static readonly int Length = Unsafe.SizeOf<T>() / sizeof(float);

    public override string Description => $"a list of {Length} numbers";

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        var count = reader.NumberCount();
        if (count != Length)
        {
            reader.Skip();
            return false;
        }
        T read = default;
        reader.Numbers(MemoryMarshal.Cast<T, float>(new Span<T>(ref read)));
        value = read;
        return true;
    }

    public override void Write(DataWriter writer, object? value)
    {
        var written = (T)value!;
        writer.Numbers<float>(MemoryMarshal.Cast<T, float>(new ReadOnlySpan<T>(ref written)));
    }

    /// <summary>Reads an array stored as one flat list of floats.</summary>
    public override Array? ReadPacked(DataReader reader)
    {
        if (reader.NumberCount() is not { } count || count % Length != 0)
            return null;
        UnpackLimit.Check((long)count * sizeof(float));
        var values = new T[count / Length];
        reader.Numbers(MemoryMarshal.Cast<T, float>(values.AsSpan()));
        return values;
    }

    public override bool WritePacked(DataWriter writer, Array values)
    {
        writer.Numbers<float>(MemoryMarshal.Cast<T, float>((T[])values));
        return true;
    }
}
