/*
 * Blends all four vector components by the same weight, instead of the base class's switch.
 */
using System.Numerics;

namespace QZPostProcessing;

/// <summary>A colour parameter, blended linearly.</summary>
[Saved]
public sealed class QZColorParameter : QZParameterOverride<Color>
{
    public override void Interp(Color from, Color to, float t) => value = Color.From(Vector4.Lerp(from.ToVector(), to.ToVector(), t));
}
