namespace SrpEngine.Culling;

/// <summary>Which tests compute shaders cull by.</summary>
public sealed class CullingSetting : DataAsset
{
    public bool useFrustum = true;
    public HizSetting hiz = new();
    public SizeSetting sizeCulling = new();

    /// <summary>Leaving out what the last frame's depth hides.</summary>
    [Saved]
    public sealed class HizSetting
    {
        public bool useHiz;
    }

    /// <summary>Leaving out what is small in the picture.</summary>
    [Saved]
    public sealed class SizeSetting
    {
        public bool useSize;
        public float cullingNear;
        public float screenSizeCulling = 0.01f;
    }
}
