using System.Numerics;

namespace Engine;

/// <summary>Flipbook animation: the texture is a grid of frames, numbered row by row from the top left.</summary>
[Saved, ScriptType("Engine.TextureSheet")]
public sealed class TextureSheet
{
    private const int MaxTiles = 256;

    private static readonly ParticleCurve Linear = new(AnimationCurve.Linear(0f, 0f, 1f, 1f));

    [Saved, ScriptMember] public int TilesX { get; set => field = Math.Clamp(value, 1, MaxTiles); } = 1;

    [Saved, ScriptMember] public int TilesY { get; set => field = Math.Clamp(value, 1, MaxTiles); } = 1;

    [Saved, ScriptMember] public SheetAnimation Animation { get; set; }

    /// <summary>The row that a single-row animation plays, from the top.</summary>
    [Saved, ScriptMember] public int Row { get; set; }

    /// <summary>Each particle of a single-row animation picks its own row.</summary>
    [Saved, ScriptMember] public bool RandomRow { get; set; }

    /// <summary>How often the animation plays during a particle's life.</summary>
    [Saved, ScriptMember] public int Cycles { get; set => field = Math.Max(value, 1); } = 1;

    /// <summary>Maps the phase of a cycle to the position in the animation, both from 0 to 1.</summary>
    [Saved, ScriptMember] public ParticleCurve FrameOverTime { get; set => field = value ?? Linear; } = Linear;

    /// <summary>True if the texture has more than one tile.</summary>
    [ScriptMember] public bool Enabled => TilesX * TilesY > 1;

    /// <summary>The texture coordinates of a particle's current frame: left, bottom, right, top.</summary>
    /// <param name="age">The fraction of the particle's lifetime that has passed.</param>
    /// <param name="seed">The particle's random seed.</param>
    public Vector4 FrameUv(float age, uint seed)
    {
        var cycles = age * Cycles;
        var position = FrameOverTime.Evaluate(cycles - MathF.Floor(cycles), ParticleRandom.Weight(seed, 3));
        var frameCount = Animation == SheetAnimation.SingleRow ? TilesX : TilesX * TilesY;
        var frame = Math.Clamp((int)(position * frameCount), 0, frameCount - 1);
        var row = frame / TilesX;
        if (Animation == SheetAnimation.SingleRow)
            row = RandomRow ? (int)(seed % (uint)TilesY) : Math.Clamp(Row, 0, TilesY - 1);
        var (x, y) = (frame % TilesX, TilesY - 1 - row);
        return new Vector4(x, y, x + 1, y + 1) / new Vector4(TilesX, TilesY, TilesX, TilesY);
    }
}
