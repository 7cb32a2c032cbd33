using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>The value of one shader property. Scalars are stored as doubles, which hold every int32 and float exactly.</summary>
internal struct PropertyValue
{
    public PropertyKind Kind;

    /// <summary>A vector, or the bits of a double in x and y.</summary>
    public Vector4 Vector;

    /// <summary>The texture, buffer or array; arrays belong to the sheet that holds the value.</summary>
    public object? Reference;

    public double Number
    {
        readonly get => Kind == PropertyKind.Number
            ? Unsafe.As<Vector4, double>(ref Unsafe.AsRef(in Vector))
            : Vector.X;
        set
        {
            Kind = PropertyKind.Number;
            Vector = default;
            Unsafe.As<Vector4, double>(ref Vector) = value;
        }
    }

    public readonly Vector4 AsVector => Kind == PropertyKind.Number ? new Vector4((float)Number, 0f, 0f, 0f) : Vector;

    public static PropertyValue From(double number) => new() { Number = number };

    public static PropertyValue From(Vector4 vector) => new() { Kind = PropertyKind.Vector, Vector = vector };

    public static PropertyValue From(Texture? texture) => new() { Kind = PropertyKind.Texture, Reference = texture };

    public readonly bool IsSameAs(in PropertyValue other) =>
        Kind == other.Kind && Vector.Equals(other.Vector) && ReferenceEquals(Reference, other.Reference);
}
