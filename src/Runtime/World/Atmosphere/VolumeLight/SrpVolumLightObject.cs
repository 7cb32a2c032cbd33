namespace SrpEngine.SrpFeatures;

/// <summary>A scene's volumetric fog: its materials, profile, colour and range.</summary>
public class SrpVolumLightObject : Behaviour
{
    public Material? materialFog;
    public Material? materialBlur;
    public SrpFogProfile? fogProfile;
    public VLLevel vLLevel;
    public float FogDirectionalLightScatterIntensity = 2f;
    public Color FogColor = Color.White;
    public float FogStartDepth;

    /// <summary>The fog thickens up to this distance; for 5 km if it isn't beyond the start.</summary>
    public float FogEndDepth;

    public LightManager lightManager { get; } = new();

    public void UpdateShader(Material material) => material.SetFloat(SrpShaderIDs.ScatterIntensity, FogDirectionalLightScatterIntensity);

    protected override void OnStart() => lightManager.UpdateAllLights();

    protected override void OnDestroy() => lightManager.Clear();
}
