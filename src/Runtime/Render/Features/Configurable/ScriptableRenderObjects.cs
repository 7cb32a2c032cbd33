namespace SrpEngine;

/// <summary>A feature asset that draws some layers again, optionally with other materials or into a named texture.</summary>
public class ScriptableRenderObjects : BaseScriptableRender
{
    private const int DepthBits = 16;

    public uint layer = 1;
    public RenderingLayerMask renderingLayerMask = RenderingLayerMask.Default;
    public bool isDrawkybox;
    public Material? overrideOpaqueMaterial;
    public string overrideOpaquePassName = ShaderPassName.Forward;
    public Material? overrideTransparentMaterial;
    public string overrideTransparentPassName = ShaderPassName.Forward;
    public string cmdName = "ScriptableRenderObjects";
    public bool isOffPerObjectData;
    public bool isRenderToRT;
    public string renderTextureName = "ScriptableRenderFeatureRT";
    public RtDimensionSize rtDimensionSize = RtDimensionSize.Full;
    public ColorRtForamt colorRtForamt = ColorRtForamt.RGB565;

    private readonly List<int> shaderTagIdList = [];
    private RenderTargetHandle rtHandle;
    private int opaquePassIndex;
    private int transparentPassIndex;

    public override AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) =>
        isRenderToRT ? attributeFlag | AttributeFlag.Intermediate : attributeFlag;

    public override void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        if (isDirty)
            Refresh();
        if (isRenderToRT)
            PushTexture(pipelineContext);
        DrawOpaque(pipelineContext);
        if (isDrawkybox)
            DrawSkybox(pipelineContext);
        DrawTransparent(pipelineContext);
        if (isRenderToRT)
            RenderTarget.Instance.Pop(pipelineContext);
    }

    protected virtual void DrawSkybox(PipelineContext context) => DrawPass.DrawSkybox(context);

    protected virtual void DrawOpaque(PipelineContext context) => DrawWith(overrideOpaqueMaterial, opaquePassIndex).Opaque(context);

    protected virtual void DrawTransparent(PipelineContext context) => DrawWith(overrideTransparentMaterial, transparentPassIndex).Transparent(context);

    private static string OrForward(string passName) => string.IsNullOrEmpty(passName) ? ShaderPassName.Forward : passName;

    private FeatureDraw DrawWith(Material? material, int pass) =>
        new(shaderTagIdList, layer, (uint)renderingLayerMask) { SkipsObjectData = isOffPerObjectData, OverrideMaterial = material, OverridePass = pass };

    private void Refresh()
    {
        isDirty = false;
        var (opaque, transparent) = (OrForward(overrideOpaquePassName), OrForward(overrideTransparentPassName));
        shaderTagIdList.Clear();
        shaderTagIdList.Add(PassTag.Id(opaque));
        if (transparent != opaque)
            shaderTagIdList.Add(PassTag.Id(transparent));
        rtHandle.Init(renderTextureName);
        opaquePassIndex = overrideOpaqueMaterial.OrNull()?.FindPass(opaque) ?? 0;
        transparentPassIndex = overrideTransparentMaterial.OrNull()?.FindPass(transparent) ?? 0;
    }

    private void PushTexture(PipelineContext context)
    {
        var cmd = CommandBuffer.Get("Reflection");
        var format = RenderTextures.GetRenderTextureFormat(colorRtForamt, isNeedAlpha: false);
        var descriptor = RenderTextures.GetColorRtDescriptor(context, rtDimensionSize, needAlpha: false);
        cmd.AcquireTarget(rtHandle.id, descriptor with { Format = format, DepthBits = DepthBits });
        context.Run(cmd);
        RenderTarget.Instance.PushColorRt(context, rtHandle.Identifier(), RenderBufferAction.ColorOnlyStoreClearAll);
    }
}
