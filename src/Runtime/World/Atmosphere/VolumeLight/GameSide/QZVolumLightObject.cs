using SrpEngine.SrpFeatures;

/// <summary>The settings of the game's volumetric fog.</summary>
public sealed class QZVolumLightObject : SrpVolumLightObject
{
    public QZVolumLightObject() => (vLLevel, FogEndDepth) = (VLLevel.middle, 1f);

    /// <summary>Call after editing the range.</summary>
    public void OnValidate() => FogStartDepth = MathF.Min(FogStartDepth, FogEndDepth);
}
