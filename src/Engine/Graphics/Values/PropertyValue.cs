using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The value of one shader property. Scalars are stored as doubles, which hold every int32 and float exactly.</summary>
internal struct PropertyValue : IEquatable<PropertyValue>
{
    public PropertyKind Kind;

    /// <summary>The number of array elements in use, or the size of a buffer range in bytes (0 for the whole buffer).</summary>
    public int Length;

    /// <summary>A vector, or the bits of a double in x and y.</summary>
    public Vector4 Vector;

    /// <summary>The texture, buffer or array; arrays belong to the sheet that holds the value.</summary>
    public object? Reference;

    /// <summary>The scalar. Arrays keep the version of their content here, buffers their byte offset, images their mip level.</summary>
    public double Number
    {
        readonly get => Kind == PropertyKind.Vector ? Vector.X : Unsafe.As<Vector4, double>(ref Unsafe.AsRef(in Vector));
        set => Unsafe.As<Vector4, double>(ref Vector) = value;
    }

    public readonly bool IsArray => Kind is PropertyKind.Vectors or PropertyKind.Matrices or PropertyKind.Floats;

    /// <summary>The value as a scalar; 0 for arrays, textures and buffers.</summary>
    public readonly double AsNumber => Kind is PropertyKind.Number or PropertyKind.Vector ? Number : 0.0;

    public readonly Vector4 AsVector => Kind == PropertyKind.Vector ? Vector : new Vector4((float)AsNumber, 0f, 0f, 0f);

    /// <summary>The content of an array of any kind; empty for other values.</summary>
    public readonly ReadOnlySpan<float> Floats => Kind switch
    {
        PropertyKind.Floats => Elements<float>(),
        PropertyKind.Vectors => MemoryMarshal.Cast<Vector4, float>(Elements<Vector4>()),
        PropertyKind.Matrices => MemoryMarshal.Cast<Matrix4, float>(Elements<Matrix4>()),
        _ => [],
    };

    public static PropertyValue From(double number) => new() { Kind = PropertyKind.Number, Number = number };

    public static PropertyValue From(Vector4 vector) => new() { Kind = PropertyKind.Vector, Vector = vector };

    public static PropertyValue From(Texture? texture, int mipLevel = 0) => new() { Kind = PropertyKind.Texture, Reference = texture, Number = mipLevel };

    public static PropertyValue From(GraphicsBuffer? buffer, int byteOffset, int byteCount)
    {
        buffer.OrNull()?.CheckRange(byteOffset, byteCount);
        return new PropertyValue { Kind = PropertyKind.Buffer, Reference = buffer, Number = byteOffset, Length = byteCount };
    }

    /// <summary>The elements of an array of this type; empty for other values.</summary>
    public readonly ReadOnlySpan<T> Elements<T>() => Reference is T[] array ? array.AsSpan(0, Length) : [];

    /// <summary>Compares bits, since the halves of a double may read as NaN or as negative zero.</summary>
    public readonly bool Equals(PropertyValue other) =>
        Kind == other.Kind && Length == other.Length && ReferenceEquals(Reference, other.Reference)
        && Unsafe.BitCast<Vector4, UInt128>(Vector) == Unsafe.BitCast<Vector4, UInt128>(other.Vector);

    public override readonly bool Equals(object? obj) => obj is PropertyValue other && Equals(other);

    public override readonly int GetHashCode() => HashCode.Combine(Kind, Length, Vector, Reference);
}
