using System.Runtime.InteropServices;

namespace Brennik;

/// <summary>Lifts the vertices of a text along a curve that runs from its left edge to its right.</summary>
public sealed class UICurvedText : TriangleStreamEffect
{
    [Saved] private CurveModeEnum curveMode;
    [Saved] private AnimationCurve curve = new(new Keyframe(0f, 0f, 0f, 2f), new Keyframe(1f, 0f, -2f, 0f));
    [Saved] private float strength = 1f;
    [Saved] private float frequency = 1f;
    [Saved] private float phase;

    /// <summary>What the curve spans: the bounds of the mesh, or the rectangle.</summary>
    public enum CurveModeEnum { TextArea = 0, FullRect = 1 }

    public CurveModeEnum CurveMode { get => curveMode; set => SetAndRebuild(ref curveMode, value); }

    /// <summary>The lift where the curve is 1. The default curve is an arch that reaches 0.5.</summary>
    public float Strength { get => strength; set => SetAndRebuild(ref strength, value); }

    public float Frequency { get => frequency; set => SetAndRebuild(ref frequency, value); }

    /// <summary>Shifts the curve to the left, as a fraction of the width.</summary>
    public float Phase { get => phase; set => SetAndRebuild(ref phase, value); }

    protected override List<UiVertex> Modify(List<UiVertex> verts)
    {
        var bounds = EffectBounds.Of(this, verts, curveMode == CurveModeEnum.FullRect);
        foreach (ref var vertex in CollectionsMarshal.AsSpan(verts))
            vertex.Position.Y += curve.Evaluate(frequency * (EffectBounds.Normalize(bounds, vertex.Position).X + phase)) * strength;
        return verts;
    }
}
