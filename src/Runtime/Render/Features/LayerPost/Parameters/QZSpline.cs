using System.Numerics;

namespace QZPostProcessing;

/// <summary>A grading curve over 0 to 1, which may wrap around like hue, with a table of its samples.</summary>
[Saved]
public sealed class QZSpline
{
    public const int k_Precision = 128;
    public const float k_Step = 1f / k_Precision;

    public AnimationCurve curve = new();
    public readonly float[] cachedData = new float[k_Precision];

    [Saved] private bool m_Loop;

    /// <summary>The value of a curve without keys.</summary>
    [Saved] private float m_ZeroValue;

    /// <summary>The period of a looping curve.</summary>
    [Saved] private float m_Range = 1f;

    private AnimationCurve? m_InternalLoopingCurve;
    private Keyframe[] loopedKeys = [];
    private int frameCount = -1;

    public QZSpline()
    {
    }

    public QZSpline(AnimationCurve curve, float zeroValue, bool loop, Vector2 bounds) =>
        (this.curve, m_ZeroValue, m_Loop, m_Range) = (curve, zeroValue, loop, bounds.Length());

    internal static int CurrentFrame => unchecked((int)Time.FrameCount);

    /// <summary>Samples the curve, unless that was done in this frame.</summary>
    public void Cache(int frame)
    {
        if (frame == frameCount)
            return;
        for (var i = 0; i < k_Precision; i++)
            cachedData[i] = Evaluate(i * k_Step);
        frameCount = CurrentFrame;
    }

    public float Evaluate(float t) => Evaluate(t, curve.Length);

    /// <param name="t">From 0 to 1.</param>
    /// <param name="length">The curve's number of keys.</param>
    public float Evaluate(float t, int length) => length == 0 ? m_ZeroValue : (m_Loop && length > 1 ? GetLoopingCurve() : curve).Evaluate(t);

    public override int GetHashCode() => unchecked(391 + curve.GetHashCode());

    /// <summary>Replaces this frame's samples by a blend of two splines' samples; either may be this one.</summary>
    internal void Blend(QZSpline from, QZSpline to, float t)
    {
        from.Cache(CurrentFrame);
        to.Cache(CurrentFrame);
        for (var i = 0; i < k_Precision; i++)
            cachedData[i] = float.Lerp(from.cachedData[i], to.cachedData[i], t);
        frameCount = CurrentFrame;
    }

    /// <summary>The curve with its last key repeated before the start and its first after the end.</summary>
    private AnimationCurve GetLoopingCurve()
    {
        if (m_InternalLoopingCurve is not null && !HaveKeysChanged())
            return m_InternalLoopingCurve;
        var keys = loopedKeys = curve.Keys;
        m_InternalLoopingCurve = new AnimationCurve(keys);
        m_InternalLoopingCurve.AddKey(keys[^1] with { Time = keys[^1].Time - m_Range });
        m_InternalLoopingCurve.AddKey(keys[0] with { Time = keys[0].Time + m_Range });
        return m_InternalLoopingCurve;
    }

    private bool HaveKeysChanged()
    {
        if (loopedKeys.Length != curve.Length)
            return true;
        for (var i = 0; i < loopedKeys.Length; i++)
        {
            var (old, now) = (loopedKeys[i], curve[i]);
            if ((old.Time, old.Value, old.InTangent, old.OutTangent) != (now.Time, now.Value, now.InTangent, now.OutTangent))
                return true;
        }
        return false;
    }
}
