namespace SrpEngine.Culling;

/// <summary>Which tests compute shaders cull by.</summary>
public sealed class CullingSetting : DataAsset
{
    public bool useFrustum = true;
    public HizSetting hiz = new();
    public SizeSetting sizeCulling = new();

    /// <summary>Hi-Z occlusion culling against the previous frame's depth.</summary>
    [Saved]
    public sealed class HizSetting
    {
        public bool useHiz;
    }

    /// <summary>Screen-size culling.</summary>
    [Saved]
    public sealed class SizeSetting
    {
        public bool useSize;
        public float cullingNear;
        public float screenSizeCulling = 0.01f;
    }
}
