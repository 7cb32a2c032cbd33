using SrpEngine;

namespace QZPostProcessing;

/// <summary>The render texture into which a colour lookup table is baked for the uber pass.</summary>
internal sealed class StripLut
{
    private RenderTexture? texture;

    public RenderTexture Texture => texture = texture.OrNull() ?? Create();

    /// <summary>The baker's sheet, set up for a strip of this size.</summary>
    public static QZPropertySheet GetBakerSheet(QZPostProcessRenderContext context)
    {
        var sheet = context.propertySheets.Get(context.resources.shaders.lut2DBaker);
        sheet.properties.Clear();
        sheet.properties.SetVector(QZShaderIDs.Lut2D_Params, PostMaths.LutBakeParams);
        return sheet;
    }

    public void ApplyToUber(QZPropertySheet uber)
    {
        uber.EnableKeyword("COLOR_GRADING_LDR_2D");
        uber.properties.SetVector(QZShaderIDs.Lut2D_Params, PostMaths.LutSampleParams(PostMaths.LutWidth, PostMaths.LutSize, 0f));
        uber.properties.SetTexture(QZShaderIDs.Lut2D, Texture);
    }

    public void Release() => RenderTexture.ReleaseTemporary(ref texture);

    private static RenderTexture Create()
    {
        var created = RenderTexture.GetTemporary(new RenderTextureDescriptor(PostMaths.LutWidth, PostMaths.LutSize, RenderTextureFormat.ARGB32) { Linear = true });
        created.Name = "Color Grading Strip Lut";
        return created;
    }
}
