using System.Numerics;
using SrpEngine;

/// <summary>Shows a blurred and rippling copy of a texture on the raw image beside it.</summary>
public sealed class SrpUIBlur : Behaviour, IFeature
{
    private static readonly int DistortionId = Shader.Id("_Distortion_Params");

    public Texture? texture;

    /// <summary>The distance between samples, in 1/512 of the texture's height.</summary>
    public float blurFactor;

    public float waveStrength;
    public float totalFactor;
    public float waveWith;

    private RenderTexture? renderTexture;
    private RenderTexture? tempRenderTexture;

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.Intermediate;

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        if (texture == null)
        {
            Dispose();
            return;
        }
        if (renderTexture == null || renderTexture.Width != texture.Width || renderTexture.Height != texture.Height)
        {
            Dispose();
            var format = RenderTextures.GetRenderTextureFormat(ColorRtForamt.ARGBHalf, isNeedAlpha: true);
            renderTexture = RenderTexture.GetTemporary(texture.Width, texture.Height, 0, format);
            tempRenderTexture = RenderTexture.GetTemporary(texture.Width, texture.Height, 0, format);
        }
        Show(renderTexture);

        var materials = pipelineContext.resources.featureMaterials;
        var blur = new SeparableBlur(pipelineContext, blurFactor, texture.Width, texture.Height);
        var cmd = CommandBuffer.Get("UI Blur");
        blur.SetVertical(cmd);
        cmd.Blit(texture, renderTexture, materials.uiBlur);
        blur.SetHorizontal(cmd);
        cmd.Blit(renderTexture, tempRenderTexture, materials.uiBlur);
        materials.waveDistortion.OrNull()?.SetVector(DistortionId, new Vector4(waveStrength, totalFactor, waveWith, 0f));
        cmd.Blit(tempRenderTexture, renderTexture, materials.waveDistortion);
        RenderPipelineUtil.RunAndRevertTarget(pipelineContext, cmd);
    }

    public void Dispose()
    {
        Show(null);
        RenderTexture.ReleaseTemporary(renderTexture);
        RenderTexture.ReleaseTemporary(tempRenderTexture);
        (renderTexture, tempRenderTexture) = (null, null);
    }

    protected override void OnEnable() =>
        Features.Instance.AddFeature(this, CameraTagFlag.UICamera | CameraTagFlag.SceneCamera, PassEvent.BeforeEarlyDrawPass, isExecuteInEditMode: true);

    protected override void OnDisable()
    {
        Features.Instance.RemoveFeature(this);
        Dispose();
    }

    private void Show(Texture? image)
    {
        var rawImage = GetComponent<RawImage>();
        rawImage.OrNull()?.Texture = image;
    }
}
