namespace Engine;

/// <summary>The form that a <see cref="ParticleCurve"/> was given in.</summary>
[ScriptType("Engine.ParticleCurveMode")]
public enum ParticleCurveMode
{
    Constant = 0,
    Curve = 1,
    TwoCurves = 2,
    TwoConstants = 3,
}
