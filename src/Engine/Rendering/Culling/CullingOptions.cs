namespace Engine;

/// <summary>What a culling pass does besides frustum-testing renderers.</summary>
[Flags]
public enum CullingOptions
{
    None = 0,
    ForceEvenIfCameraIsNotActive = 1,
    OcclusionCulling = 2,
    Lights = 4,
    ReflectionProbes = 8,
    Stereo = 16,
    ShadowCasters = 64,
}
