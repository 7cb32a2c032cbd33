using System.Numerics;

namespace SrpEngine.Feature;

// The sky, reflection and refraction passes.
public sealed partial class SRPScenePlanarReflections
{
    private const int DepthBits = 16;

    // How far a material may displace its look-up, as a fraction of the screen.
    private const float RippleMargin = 0.04f;

    // RGB565 has no sRGB form, and five linear bits turn a night scene into a few flat colours. What is added to white needs room above it.
    private const ColorRtForamt MirrorFormat = ColorRtForamt.ARGBHalf;

    private static readonly int SkyReflectionId = Shader.Id("_SkyReflectionTexture");

    private readonly RenderTargetHandle refractionRtHandle = new("_GrabTexture");
    private readonly List<int> shaderTagIdList = [ShaderTagIds.BaseOnly];
    private RenderTexture? skyboxTexture;

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        var setting = SettingOf(pipelineContext);
        if (!isRenderPass || setting == null || renderList.Count == 0)
            return;
        if (passEvent == PassEvent.BeforeEarlyDrawPass)
            DrawReflections(pipelineContext, setting);
        else if (passEvent == PassEvent.AfterRenderingOpaques && hasPlanarVisible && setting.useRefractionTex.Value && !SkipsRefraction(pipelineContext))
            GrabRefraction(pipelineContext, setting.refractionRtSize.Value);
    }

    /// <summary>Keeps a texture for as long as the camera's size stays.</summary>
    private static RenderTexture Fit(RenderTexture? texture, RtDimensionSize size, int depthBits)
    {
        RenderTextures.GetRenderTextureSize(size, out var width, out var height);
        if (texture != null && texture.Width == Math.Max(width, 1) && texture.Height == Math.Max(height, 1))
            return texture;
        RenderTextures.ReleaseTemporary(texture);
        return RenderTextures.GetTemporary(size, depthBits, RenderTextures.GetRenderTextureFormat(MirrorFormat, isNeedAlpha: false));
    }

    private void DrawReflections(PipelineContext context, SRPScenePlanarReflectionsSetting setting)
    {
        var size = setting.reflectionRtSize.Value;
        if (skyboxTexture == null || cullings.HasBigReflect(setting.minUpdateSkyRTCullScreenSize.Value))
            DrawSky(context, size);
        // Another component, which has ended, may have taken its own sky off.
        Shader.SetGlobalTexture(SkyReflectionId, skyboxTexture);
        foreach (var item in renderList)
        {
            if (setting.useReflectionTex.Value && cullings.IsEnableReflection(item.transform))
                DrawPlane(context, item, size);
            else
                item.ReleaseReflection();
        }
    }

    private void DrawSky(PipelineContext context, RtDimensionSize size)
    {
        skyboxTexture = Fit(skyboxTexture, size, depthBits: 0);

        // Without a sky, a pooled texture would show what its last user left in it.
        var background = RenderBufferAction.ColorOnlyStore;
        background.AddClear(ClearFlag.Color, context.camera.BackgroundColor);
        ReflectionUtility.BeginMirror(context, "SkyReflection", Vector3.UnitY, Vector3.Zero, 0f);
        RenderTarget.Instance.PushColorRt(context, skyboxTexture, background);
        DrawPass.DrawSkybox(context);
        RenderTarget.Instance.Pop(context);
        ReflectionUtility.EndMirror(context);
    }

    private void DrawPlane(PipelineContext context, PlanarRenderItem item, RtDimensionSize size)
    {
        item.reflectionTexture = Fit(item.reflectionTexture, size, DepthBits);
        item.reflectionTexture.Name = item.reflectionTextureName;

        // White without coverage tells shaders where the sky shows.
        var white = new RenderBufferAction(RenderBufferType.Color, RenderBufferActionType.NoLoad_Store, ClearFlag.All, Color.White with { A = 0f });
        ReflectionUtility.BeginMirror(context, "Reflection", Vector3.UnitY, item.transform.Position, 0f);
        RenderTarget.Instance.PushColorRt(context, item.reflectionTexture, white, RenderBufferAction.DepthMemoryless);
        var area = GetSampledArea(context.camera, item);
        Scissor(context, area, item.reflectionTexture);
        var draw = new FeatureDraw(shaderTagIdList, FeatureDraw.AllLayers, (uint)RenderingLayerMask.Reflection) { Results = CullMirrored(context, area) };
        (draw with { SkipsObjectData = true }).Opaque(context);
        draw.Transparent(context);
        RenderTarget.Instance.Pop(context);
        ReflectionUtility.EndMirror(context);
        item.ShowReflection();
    }

    /// <summary>The part of the mirror image, from 0 to 1, that a plane can sample: what it covers on screen, and a margin.</summary>
    private static Rect GetSampledArea(Camera camera, PlanarRenderItem item)
    {
        var covered = item.GetViewportRect(camera);
        var texel = Vector2.One / new Vector2(item.reflectionTexture!.Width, item.reflectionTexture.Height);
        var margin = Vector2.Max(new Vector2(RippleMargin), 2f * texel);
        return Rect.FromMinMax(Vector2.Max(covered.Min - margin, Vector2.Zero), Vector2.Min(covered.Max + margin, Vector2.One));
    }

    /// <summary>The next bind ends the scissor.</summary>
    private static void Scissor(PipelineContext context, Rect area, RenderTexture target)
    {
        var size = new Vector2(target.Width, target.Height);
        var cmd = CommandBuffer.Get("Reflection");
        cmd.EnableScissor(Rect.FromMinMax(Vector2.Truncate(area.Min * size), area.Max * size));
        context.Run(cmd);
    }

    /// <summary>Finds what an area of the mirror image shows, much of which the camera itself doesn't see.</summary>
    private static CullingResults CullMirrored(PipelineContext context, Rect area)
    {
        // The near and far values leave depth as it is.
        var crop = Matrix4.Orthographic(area.Min.X * 2f - 1f, area.Max.X * 2f - 1f, area.Min.Y * 2f - 1f, area.Max.Y * 2f - 1f, 1f, -1f);
        context.camera.CullingMatrix = crop * context.camera.CullingMatrix;
        return RenderPipelineUtil.GetCullingResults(context, isSimpleCull: true, isReflection: true);
    }

    private void GrabRefraction(PipelineContext context, RtDimensionSize size)
    {
        var cmd = CommandBuffer.Get("RefractionPass");
        var format = refractionFormatFull ? ColorRtForamt.RGB111110Float : ColorRtForamt.RGB565;
        cmd.Blit(RenderTarget.Instance.GetActiveColorRT(), FeatureTargets.Destination(cmd, context, TargetId.None, refractionRtHandle, size, format));
        RenderPipelineUtil.RunAndRevertTarget(context, cmd);
    }

    private void ReleaseSky()
    {
        if (skyboxTexture == null)
            return;
        Shader.SetGlobalTexture(SkyReflectionId, null);
        RenderTexture.ReleaseTemporary(ref skyboxTexture);
    }
}
