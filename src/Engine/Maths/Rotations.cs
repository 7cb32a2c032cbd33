using System.Numerics;

namespace Engine;

/// <summary>Quaternion helpers. Angles are in degrees; Euler angles rotate about z, then x, then y.</summary>
[ScriptType("Engine.Rotations")]
public static class Rotations
{
    public static Quaternion Euler(float x, float y, float z) => Quaternion.CreateFromYawPitchRoll(
        y * Maths.DegreesToRadians, x * Maths.DegreesToRadians, z * Maths.DegreesToRadians);

    public static Quaternion Euler(Vector3 degrees) => Euler(degrees.X, degrees.Y, degrees.Z);

    /// <summary>The Euler angles of a rotation, each from 0 up to 360.</summary>
    public static Vector3 ToEuler(this Quaternion q)
    {
        // In gimbal lock only the sum of the other two angles is defined; all of it is assigned to y.
        const float gimbalLock = 0.99999f;
        var sinX = 2f * (q.W * q.X - q.Y * q.Z);
        Vector3 radians;
        if (MathF.Abs(sinX) > gimbalLock)
            radians = new Vector3(MathF.CopySign(MathF.PI / 2f, sinX), MathF.CopySign(2f, sinX) * MathF.Atan2(sinX > 0 ? q.Y : -q.Y, q.W), 0f);
        else
            radians = new Vector3(
                MathF.Asin(sinX),
                MathF.Atan2(2f * (q.W * q.Y + q.X * q.Z), 1f - 2f * (q.X * q.X + q.Y * q.Y)),
                MathF.Atan2(2f * (q.W * q.Z + q.X * q.Y), 1f - 2f * (q.X * q.X + q.Z * q.Z)));
        return new Vector3(WrapDegrees(radians.X), WrapDegrees(radians.Y), WrapDegrees(radians.Z));

        static float WrapDegrees(float angle)
        {
            var degrees = angle * Maths.RadiansToDegrees;
            if (degrees < 0f)
                degrees += 360f;
            return degrees >= 360f ? 0f : degrees;
        }
    }

    public static Quaternion AngleAxis(float degrees, Vector3 axis)
    {
        var unit = axis.Normalized();
        return unit.LengthSquared() == 0f ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(unit, degrees * Maths.DegreesToRadians);
    }

    [ScriptMember] public static Quaternion Look(Vector3 forward) => Look(forward, Vector3.UnitY);

    /// <summary>The rotation whose forward axis is <paramref name="forward"/>; identity for a zero vector.</summary>
    [ScriptMember]
    public static Quaternion Look(Vector3 forward, Vector3 up)
    {
        var z = forward.Normalized();
        if (z.LengthSquared() == 0f)
            return Quaternion.Identity;
        var x = Vector3.Cross(up, z).Normalized();
        if (x.LengthSquared() == 0f)
            return FromTo(Vector3.UnitZ, z);
        var y = Vector3.Cross(z, x);
        return FromAxes(x, y, z);
    }

    /// <summary>The shortest-arc rotation from one direction to another; identity if either is zero.</summary>
    [ScriptMember]
    public static Quaternion FromTo(Vector3 from, Vector3 to)
    {
        var a = from.Normalized();
        var b = to.Normalized();
        if (a.LengthSquared() == 0f || b.LengthSquared() == 0f)
            return Quaternion.Identity;
        var cosine = Vector3.Dot(a, b);
        if (cosine > -0.999999f)
            return Normalized(new Quaternion(Vector3.Cross(a, b), 1f + cosine));
        var side = Vector3.Cross(MathF.Abs(a.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX, a).Normalized();
        return new Quaternion(side, 0f);
    }

    /// <summary>Degrees between two rotations.</summary>
    public static float Angle(Quaternion a, Quaternion b)
    {
        var dot = MathF.Min(MathF.Abs(Quaternion.Dot(a, b)), 1f);
        return dot > 0.999999f ? 0f : 2f * MathF.Acos(dot) * Maths.RadiansToDegrees;
    }

    /// <summary>Normalised, since many small steps would add up their rounding errors.</summary>
    public static Quaternion Slerp(Quaternion from, Quaternion to, float fraction) => Quaternion.Slerp(from, to, Maths.Clamp01(fraction)).Normalized();

    /// <summary>The normalized quaternion; identity if it is zero.</summary>
    public static Quaternion Normalized(this Quaternion q)
    {
        var length = q.Length();
        return length > 1e-6f ? q * (1f / length) : Quaternion.Identity;
    }

    /// <summary>The rotation that maps the world axes to these three orthonormal axes.</summary>
    public static Quaternion FromAxes(Vector3 x, Vector3 y, Vector3 z) => Quaternion.CreateFromRotationMatrix(new Matrix4x4(
        x.X, x.Y, x.Z, 0f,
        y.X, y.Y, y.Z, 0f,
        z.X, z.Y, z.Z, 0f,
        0f, 0f, 0f, 1f));
}
