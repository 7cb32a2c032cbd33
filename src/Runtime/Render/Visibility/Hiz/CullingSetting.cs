/*
 * Holds the switches and settings for culling in compute shaders and, when enabled, looks up by
 * name whichever Hi-Z shader has not been assigned.
 */
namespace SrpEngine.Culling;

/// <summary>Which tests compute shaders cull by.</summary>
[ScriptOpen]
public sealed class CullingSetting : DataAsset
{
    public HizSetting hiz = new();
    public SizeSetting sizeCulling = new();
    public bool useFrustum = true;

    protected override void OnEnable()
    {
        hiz.genHizMipmapCS = hiz.genHizMipmapCS.OrNull() ?? ComputeShader.Find("SrpEngine/GenHizMipmapCS");
        hiz.genHizMipmap = hiz.genHizMipmap.OrNull() ?? Shader.Find("SrpEngine/GenHizMipmap");
    }
}
