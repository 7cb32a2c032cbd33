/// <summary>A shared curve from a label's normalised distance to its scale.</summary>
public sealed class UIFollowDistanceAnimationCurve : DataAsset
{
    [Saved("curve")]
    public AnimationCurve Curve { get; private set; } = CreateDefault();

    /// <summary>A smooth fall from 1 to 0.</summary>
    internal static AnimationCurve CreateDefault() => AnimationCurve.Smooth(0f, 1f, 1f, 0f);
}
