using System.Numerics;

namespace QZPostProcessing;

/// <summary>A 4D vector parameter, blended linearly.</summary>
[Saved]
public sealed class QZVector4Parameter : QZParameterOverride<Vector4>
{
    public override void Interp(Vector4 from, Vector4 to, float t) => value = Vector4.Lerp(from, to, t);
}
