using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Structs that consist of numbers of one type: vectors, matrices, bounds.</summary>
internal class VectorFormat<T, TNumber> : ValueFormat
    where T : unmanaged
    where TNumber : unmanaged, INumberBase<TNumber>
{
    private static readonly int Length = Unsafe.SizeOf<T>() / Unsafe.SizeOf<TNumber>();

    public override string Description => $"a list of {Length} {(typeof(TNumber) == typeof(int) ? "integers" : "numbers")}";

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        if (reader.NumberCount() != Length)
        {
            reader.Skip();
            return false;
        }
        T read = default;
        reader.Numbers(MemoryMarshal.Cast<T, TNumber>(new Span<T>(ref read)));
        value = read;
        return true;
    }

    public override void Write(DataWriter writer, object? value)
    {
        var written = (T)value!;
        writer.Numbers(MemoryMarshal.Cast<T, TNumber>(new ReadOnlySpan<T>(ref written)));
    }

    /// <summary>Reads an array stored as one flat list of numbers.</summary>
    public override Array? ReadPacked(DataReader reader)
    {
        if (reader.NumberCount() is not { } count || count % Length != 0)
            return null;
        UnpackLimit.Check((long)count * Unsafe.SizeOf<TNumber>());
        var values = new T[count / Length];
        reader.Numbers(MemoryMarshal.Cast<T, TNumber>(values.AsSpan()));
        return values;
    }

    public override bool WritePacked(DataWriter writer, Array values)
    {
        writer.Numbers<TNumber>(MemoryMarshal.Cast<T, TNumber>((T[])values));
        return true;
    }
}
