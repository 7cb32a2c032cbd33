namespace QZPostProcessing;

/// <summary>An integer parameter, blended linearly and truncated.</summary>
[Saved]
public sealed class QZIntParameter : QZParameterOverride<int>
{
    public override void Interp(int from, int to, float t) => value = Maths.ToInt(from + (to - from) * t);
}
