namespace Engine;

/// <summary>The per-object data that shaders receive besides the transform.</summary>
[Flags]
public enum ObjectData
{
    None = 0,
    LightProbe = 1,
    ReflectionProbes = 2,
    Lightmaps = 8,
    LightData = 16,
    LightIndices = 64,
    OcclusionProbe = 256,
    ShadowMask = 1024,
}
