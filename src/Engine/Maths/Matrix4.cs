using System.Globalization;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A 4×4 matrix for column vectors (clip = P · V · M · v), addressed [row, column] and stored column by column, as shaders take it.</summary>
[StructLayout(LayoutKind.Sequential)]
[ScriptType("Engine.Matrix4")]
public struct Matrix4 : IEquatable<Matrix4>
{
    public float M00, M10, M20, M30;
    public float M01, M11, M21, M31;
    public float M02, M12, M22, M32;
    public float M03, M13, M23, M33;

    [ScriptMember] public static readonly Matrix4 Identity = new() { M00 = 1f, M11 = 1f, M22 = 1f, M33 = 1f };

    public float this[int row, int column]
    {
        readonly get
        {
            CheckIndex(row, column);
            return Unsafe.Add(ref Unsafe.AsRef(in M00), column * 4 + row);
        }
        set
        {
            CheckIndex(row, column);
            Unsafe.Add(ref M00, column * 4 + row) = value;
        }
    }

    [ScriptMember] public readonly Vector3 Position => new(M03, M13, M23);

    [ScriptMember]
    public readonly Vector4 Column(int column) => new(this[0, column], this[1, column], this[2, column], this[3, column]);

    [ScriptMember]
    public readonly Vector4 Row(int row) => new(this[row, 0], this[row, 1], this[row, 2], this[row, 3]);

    [ScriptMember]
    public void SetRow(int row, Vector4 value)
    {
        this[row, 0] = value.X;
        this[row, 1] = value.Y;
        this[row, 2] = value.Z;
        this[row, 3] = value.W;
    }

    [ScriptMember]
    public static Matrix4 Translation(Vector3 position)
    {
        var m = Identity;
        m.M03 = position.X;
        m.M13 = position.Y;
        m.M23 = position.Z;
        return m;
    }

    [ScriptMember]
    public static Matrix4 Rotation(Quaternion rotation) => From(Matrix4x4.CreateFromQuaternion(rotation));

    [ScriptMember]
    public static Matrix4 Scaling(Vector3 scale) => new() { M00 = scale.X, M11 = scale.Y, M22 = scale.Z, M33 = 1f };

    /// <summary>Builds a translation × rotation × scale matrix: it scales first, then rotates, then translates.</summary>
    [ScriptMember]
    public static Matrix4 FromTrs(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        var m = Rotation(rotation);
        m.M00 *= scale.X; m.M10 *= scale.X; m.M20 *= scale.X;
        m.M01 *= scale.Y; m.M11 *= scale.Y; m.M21 *= scale.Y;
        m.M02 *= scale.Z; m.M12 *= scale.Z; m.M22 *= scale.Z;
        m.M03 = position.X; m.M13 = position.Y; m.M23 = position.Z;
        return m;
    }

    /// <param name="fieldOfView">The full vertical field of view in degrees.</param>
    /// <param name="aspect">Width divided by height.</param>
    /// <param name="near">Distance of the near plane.</param>
    /// <param name="far">Distance of the far plane.</param>
    [ScriptMember]
    public static Matrix4 Perspective(float fieldOfView, float aspect, float near, float far)
    {
        var cotangent = 1f / MathF.Tan(fieldOfView * Maths.DegreesToRadians * 0.5f);
        return new Matrix4
        {
            M00 = cotangent / aspect,
            M11 = cotangent,
            M22 = -(far + near) / (far - near),
            M23 = -2f * far * near / (far - near),
            M32 = -1f,
        };
    }

    [ScriptMember]
    public static Matrix4 Orthographic(float left, float right, float bottom, float top, float near, float far) => new()
    {
        M00 = 2f / (right - left),
        M11 = 2f / (top - bottom),
        M22 = -2f / (far - near),
        M03 = -(right + left) / (right - left),
        M13 = -(top + bottom) / (top - bottom),
        M23 = -(far + near) / (far - near),
        M33 = 1f,
    };

    /// <summary>The view matrix of a camera at this pose: x right, y up, looking down −z.</summary>
    public static Matrix4 View(Vector3 position, Quaternion rotation)
    {
        var view = FromTrs(position, rotation, Vector3.One).Inverse();
        view.M20 = -view.M20;
        view.M21 = -view.M21;
        view.M22 = -view.M22;
        view.M23 = -view.M23;
        return view;
    }

    // Numerics matrices are for row vectors and stored row by row: in memory they are the same matrix,
    // and a product swaps its sides.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Matrix4 operator *(in Matrix4 a, in Matrix4 b) => From(ToNumerics(b) * ToNumerics(a));

    public static Vector4 operator *(in Matrix4 m, Vector4 v) => Vector4.Transform(v, ToNumerics(m));

    /// <summary>The inverse; all zero if the matrix is singular.</summary>
    [ScriptMember]
    public readonly Matrix4 Inverse() => Matrix4x4.Invert(ToNumerics(this), out var inverse) ? From(inverse) : default;

    /// <summary>
    /// The inverse, also of a matrix that only loses z, for the points whose z is 0: a script that scales a window by two factors leaves the third
    /// at 0, and what lies in the window still has a place on its plane.
    /// </summary>
    internal readonly Matrix4 InverseOnPlane()
    {
        if (Matrix4x4.Invert(ToNumerics(this), out var inverse))
            return From(inverse);
        var normal = Vector3.Cross(new Vector3(M00, M10, M20), new Vector3(M01, M11, M21));
        return (this with { M02 = normal.X, M12 = normal.Y, M22 = normal.Z }).Inverse() with { M20 = 0f, M21 = 0f, M22 = 0f, M23 = 0f };
    }

    [ScriptMember]
    public readonly Matrix4 Transpose() => From(Matrix4x4.Transpose(ToNumerics(this)));

    /// <summary>Whether an affine matrix flips handedness (has a negative determinant).</summary>
    public readonly bool IsMirrored =>
        Vector3.Dot(Vector3.Cross(new Vector3(M00, M10, M20), new Vector3(M01, M11, M21)), new Vector3(M02, M12, M22)) < 0f;

    /// <summary>Transforms a point by an affine matrix.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    [ScriptMember]
    public readonly Vector3 TransformPoint(Vector3 p) => Vector3.Transform(p, ToNumerics(this));

    /// <summary>Transforms a point by any matrix, with the perspective divide.</summary>
    [ScriptMember]
    public readonly Vector3 Project(Vector3 p)
    {
        var v = Vector4.Transform(p, ToNumerics(this));
        return v.Xyz() / v.W;
    }

    /// <summary>Transforms a vector, ignoring the translation.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    [ScriptMember]
    public readonly Vector3 TransformVector(Vector3 v) => Vector3.TransformNormal(v, ToNumerics(this));

    /// <summary>The AABB of a box transformed by an affine matrix.</summary>
    [ScriptMember]
    public readonly Bounds TransformBounds(in Bounds box)
    {
        var extents = new Vector3(
            MathF.Abs(M00) * box.Extents.X + MathF.Abs(M01) * box.Extents.Y + MathF.Abs(M02) * box.Extents.Z,
            MathF.Abs(M10) * box.Extents.X + MathF.Abs(M11) * box.Extents.Y + MathF.Abs(M12) * box.Extents.Z,
            MathF.Abs(M20) * box.Extents.X + MathF.Abs(M21) * box.Extents.Y + MathF.Abs(M22) * box.Extents.Z);
        return new Bounds(TransformPoint(box.Center), extents);
    }

    /// <summary>The rotation of a translation × rotation × scale matrix.</summary>
    public readonly Quaternion RotationPart() => Rotations.Look(new Vector3(M02, M12, M22), new Vector3(M01, M11, M21));

    public readonly bool Equals(Matrix4 other) => ToNumerics(this).Equals(ToNumerics(other));

    public override readonly bool Equals(object? obj) => obj is Matrix4 other && Equals(other);

    public override readonly int GetHashCode() => ToNumerics(this).GetHashCode();

    public static bool operator ==(in Matrix4 a, in Matrix4 b) => a.Equals(b);

    public static bool operator !=(in Matrix4 a, in Matrix4 b) => !a.Equals(b);

    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture,
        $"[{M00} {M01} {M02} {M03}] [{M10} {M11} {M12} {M13}] [{M20} {M21} {M22} {M23}] [{M30} {M31} {M32} {M33}]");

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Matrix4x4 ToNumerics(in Matrix4 m) => Unsafe.As<Matrix4, Matrix4x4>(ref Unsafe.AsRef(in m));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Matrix4 From(Matrix4x4 m) => Unsafe.As<Matrix4x4, Matrix4>(ref m);

    private static void CheckIndex(int row, int column)
    {
        if ((uint)row > 3u || (uint)column > 3u)
            throw new ArgumentOutOfRangeException(nameof(row), $"A matrix has no element [{row}, {column}].");
    }
}
