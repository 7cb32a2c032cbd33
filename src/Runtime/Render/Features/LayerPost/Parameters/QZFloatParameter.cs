/*
 * Blends from one float to another; for example, 2 to 6 at 0.25 gives 3.
 */
namespace QZPostProcessing;

/// <summary>A float parameter, blended linearly.</summary>
[Saved, ScriptType("QZPostProcessing.QZFloatParameter", HasNew = true)]
public sealed class QZFloatParameter : QZParameterOverride<float>
{
    public override void Interp(float from, float to, float t) => value = from + (to - from) * t;
}
