using System.Numerics;

namespace QZPostProcessing;

/// <summary>John Hable's filmic tone curve of three power segments: toe, linear middle and shoulder.</summary>
public sealed class QZHableCurve
{
    private const float Epsilon = 0.00001f;

    private Segment toe;
    private Segment middle;
    private Segment shoulder;

    /// <summary>The input at which the curve reaches 1.</summary>
    public float whitePoint { get; private set; } = 1f;

    public float inverseWhitePoint => 1f / whitePoint;

    /// <summary>The end of the toe, as a fraction of the white point.</summary>
    public float x0 { get; private set; }

    /// <summary>The start of the shoulder, as a fraction of the white point.</summary>
    public float x1 { get; private set; }

    public Uniforms uniforms => new(new Vector4(inverseWhitePoint, x0, x1, 0f), toe.A, toe.B, middle.A, middle.B, shoulder.A, shoulder.B);

    public void Init(float toeStrength, float toeLength, float shoulderStrength, float shoulderLength, float shoulderAngle, float gamma)
    {
        var stops = MathF.Max(shoulderLength, 0f);
        var toeX = 0.5f * MathF.Pow(Maths.Clamp01(toeLength), 2.2f);
        var toeY = (1f - Maths.Clamp01(toeStrength)) * toeX;
        var linearLength = (1f - Math.Clamp(shoulderStrength, Epsilon, 1f - Epsilon)) * (1f - toeY);
        whitePoint = toeX + (1f - toeY) + float.Exp2(stops) - 1f;
        (x0, x1) = (toeX / whitePoint, (toeX + linearLength) / whitePoint);
        var overshoot = new Vector2(2f, 0.5f) * Maths.Clamp01(shoulderAngle) * stops;
        InitSegments(toeY, toeY + linearLength, overshoot, MathF.Max(gamma, Epsilon));
    }

    public float Eval(float x)
    {
        var normalized = x * inverseWhitePoint;
        return (normalized < x0 ? toe : normalized < x1 ? middle : shoulder).Eval(normalized);
    }

    private void InitSegments(float y0, float y1, Vector2 overshoot, float gamma)
    {
        var slope = x1 == x0 ? 1f : (y1 - y0) / (x1 - x0);
        middle = new Segment(new Vector2(x0 - y0 / slope, 0f), Vector2.One, gamma * MathF.Log(slope), gamma);
        float SlopeAt(float y) => gamma * slope * MathF.Pow(MathF.Max(y, Epsilon), gamma - 1f);
        float Raised(float y) => MathF.Max(MathF.Pow(y, gamma), Epsilon);

        toe = Segment.Through(Vector2.Zero, Vector2.One, new Vector2(x0, Raised(y0)), SlopeAt(y0));
        var corner = new Vector2(1f + overshoot.X, Raised(1f + overshoot.Y));
        shoulder = Segment.Through(corner, -Vector2.One, corner - new Vector2(x1, Raised(y1)), SlopeAt(y1));

        var scale = 1f / shoulder.Eval(1f);
        (toe, middle, shoulder) = (toe.ScaledBy(scale), middle.ScaledBy(scale), shoulder.ScaledBy(scale));
    }

    /// <summary>The curve as shader vectors.</summary>
    public readonly record struct Uniforms(
        Vector4 curve, Vector4 toeSegmentA, Vector4 toeSegmentB, Vector4 midSegmentA, Vector4 midSegmentB, Vector4 shoSegmentA, Vector4 shoSegmentB);

    /// <summary>The power function e ^ LnA · x ^ Exponent, moved and scaled.</summary>
    private readonly record struct Segment(Vector2 Offset, Vector2 Scale, float LnA, float Exponent)
    {
        public Vector4 A => new(Offset.X, Offset.Y, Scale.X, Scale.Y);

        public Vector4 B => new(LnA, Exponent, 0f, 0f);

        /// <summary>The segment that passes through a point, relative to its origin, with a slope.</summary>
        public static Segment Through(Vector2 offset, Vector2 scale, Vector2 point, float slope)
        {
            point = Vector2.Max(point, new Vector2(Epsilon));
            var exponent = slope * point.X / point.Y;
            return new Segment(offset, scale, MathF.Log(point.Y) - exponent * MathF.Log(point.X), exponent);
        }

        public Segment ScaledBy(float factor) => this with { Offset = Offset * new Vector2(1f, factor), Scale = Scale * new Vector2(1f, factor) };

        public float Eval(float x)
        {
            var local = (x - Offset.X) * Scale.X;
            return (local > 0f ? MathF.Exp(LnA + Exponent * MathF.Log(local)) : 0f) * Scale.Y + Offset.Y;
        }
    }
}
