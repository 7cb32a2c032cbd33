using System.Numerics;

namespace Engine;

/// <summary>Where particles start and in which direction, in the emitter's local space.</summary>
[Saved, ScriptType("Engine.EmitterShape")]
public sealed class EmitterShape
{
    [Saved, ScriptMember] public EmitterShapeType Type { get; set; }

    [Saved, ScriptMember] public float Radius { get; set; }

    /// <summary>The fraction of the radius that emits, from the rim inwards: 0 is the surface only, 1 the whole volume.</summary>
    [Saved, ScriptMember] public float Thickness { get; set; } = 1f;

    /// <summary>A cone's half angle in degrees.</summary>
    [Saved, ScriptMember] public float Angle { get; set; } = 25f;

    /// <summary>A box's edge lengths.</summary>
    [Saved, ScriptMember] public Vector3 Size { get; set; } = Vector3.One;

    internal Bounds Bounds => new(Vector3.Zero, Type == EmitterShapeType.Box ? Vector3.Abs(Size) / 2f : new Vector3(MathF.Abs(Radius)));

    /// <summary>Picks a uniformly distributed start position and a unit direction.</summary>
    internal (Vector3 Position, Vector3 Direction) Sample(ref ParticleRandom random)
    {
        if (Type == EmitterShapeType.Box)
            return (new Vector3(random.Next() - 0.5f, random.Next() - 0.5f, random.Next() - 0.5f) * Size, Vector3.UnitY);
        var (sin, cos) = MathF.SinCos(random.Next() * MathF.Tau);
        var outwards = new Vector3(cos, 0f, sin);
        var inner = 1f - Maths.Clamp01(Thickness);
        if (Type is EmitterShapeType.Sphere or EmitterShapeType.Hemisphere)
        {
            var height = Type == EmitterShapeType.Sphere ? random.Next() * 2f - 1f : random.Next();
            var direction = outwards * MathF.Sqrt(1f - height * height) + Vector3.UnitY * height;
            return (direction * (Radius * MathF.Cbrt(Maths.Lerp(inner * inner * inner, 1f, random.Next()))), direction);
        }
        var distance = MathF.Sqrt(Maths.Lerp(inner * inner, 1f, random.Next()));
        var position = outwards * (Radius * distance);
        if (Type == EmitterShapeType.Circle)
            return (position, outwards);
        var (spread, rise) = MathF.SinCos(Angle * Maths.DegreesToRadians * distance);
        return (position, outwards * spread + Vector3.UnitY * rise);
    }
}
