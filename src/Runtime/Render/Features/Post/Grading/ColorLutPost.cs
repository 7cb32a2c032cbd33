using System.Numerics;
using QZPostProcessing;
using static SrpEngine.PipelinePostProcessingSetting;

namespace SrpEngine;

/// <summary>Gives the uber pass its colour lookup table (LUT): the volume's own, or one baked from the grading settings.</summary>
public sealed class ColorLutPost(UberData uberData) : IPost
{
    private const string BufferName = "PostPosing ColorLut";

    private readonly ShaderCheck shaderCheck = new("colour lookup");
    private readonly ColorLookup colorLookup = Volumes.Stack.Get<ColorLookup>();
    private readonly WhiteBalance whiteBalance = Volumes.Stack.Get<WhiteBalance>();
    private readonly ColorAdjustments colorAdjustments = Volumes.Stack.Get<ColorAdjustments>();
    private readonly Tonemapping tonemapping = Volumes.Stack.Get<Tonemapping>();

    private ActiveFlag activeFlag;
    private RenderTexture? procedureColorLutTexture;
    private Grading bakedGrading;

    // The profile version of the volumes that was seen last.
    private int prifilerSession = -1;

    [Flags]
    private enum ActiveFlag { None = 0, ColorLookup = 1, WhiteBalance = 2, ColorAdjustment = 4, Tonemapping = 8 }

    internal bool IsProcedureColorLutTextureDirty { get; private set; } = true;

    /// <summary>Has the table baked again before its next use.</summary>
    public void ApplySetting() => IsProcedureColorLutTextureDirty = true;

    public bool IsOpening(PipelineContext context)
    {
        if (!context.postProcessing.IsOpenPostComponent(context, PostProcessingFlag.ColorLut))
            return false;
        if (prifilerSession != Volumes.ProfileVersion)
        {
            prifilerSession = Volumes.ProfileVersion;
            ApplySetting();
        }
        activeFlag = (colorLookup.IsActive() ? ActiveFlag.ColorLookup : 0)
            | (whiteBalance.IsActive() ? ActiveFlag.WhiteBalance : 0)
            | (colorAdjustments.IsActive() ? ActiveFlag.ColorAdjustment : 0)
            | (tonemapping.IsActive() ? ActiveFlag.Tonemapping : 0);
        return activeFlag != ActiveFlag.None;
    }

    public AttributeFlag GetAttributeFlag(PipelineContext context) => AttributeFlag.Intermediate;

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.PipelineDispose)
        {
            RenderTexture.ReleaseTemporary(ref procedureColorLutTexture);
            Shader.SetGlobalTexture(ColorLutConstantBuffer.colorLutTexture, null);
        }
        else if (processStep == ProcessStep.CamerRender && !TryApplyUserLut())
        {
            TryApplyProcedureLut(pipelineContext);
        }
    }

    private bool IsActive(ActiveFlag component) => (activeFlag & component) != 0;

    private bool TryApplyUserLut()
    {
        if (!IsActive(ActiveFlag.ColorLookup))
            return false;
        ApplyToUber(colorLookup.texture.Value, isUserColorLut: true);
        return true;
    }

    private void TryApplyProcedureLut(PipelineContext context)
    {
        if (!shaderCheck.TryGetMaterial(context, context.resources.postShaders.colorLut, out var material))
            return;
        // Blending changes the values without notice, and each camera may have its own.
        var grading = ReadGrading();
        if (IsProcedureColorLutTextureDirty || grading != bakedGrading || procedureColorLutTexture == null)
            Bake(context, material, grading);
        ApplyToUber(procedureColorLutTexture, isUserColorLut: false);
    }

    private Grading ReadGrading() => new(
        activeFlag,
        new Vector4(QZColorUtilities.ComputeColorBalance(whiteBalance.temperature.Value, whiteBalance.tint.Value), 0f),
        PostMaths.HueSatCon(colorAdjustments.hueShift.Value, colorAdjustments.saturation.Value, colorAdjustments.contrast.Value),
        colorAdjustments.colorFilter.Value,
        new Vector4(tonemapping.factorA.Value, tonemapping.factorB.Value, tonemapping.factorC.Value, tonemapping.factorD.Value),
        new Vector4(tonemapping.factorE.Value, tonemapping.factorF.Value, tonemapping.whiteLevel.Value, tonemapping.whiteClip.Value));

    private void Bake(PipelineContext context, Material material, in Grading grading)
    {
        material.SetKeyword("_WHITE_BALANCE", IsActive(ActiveFlag.WhiteBalance));
        material.SetKeyword("_COLOR_ADJUSTMENT", IsActive(ActiveFlag.ColorAdjustment));
        material.SetKeyword("_TONEMAP_NEUTRAL", tonemapping.mode.Value == TonemappingMode.Neutral);
        material.SetVector(ColorLutConstantBuffer.lutParams, PostMaths.LutBakeParams);
        material.SetVector(ColorLutConstantBuffer.colorBalance, grading.ColorBalance);
        material.SetVector(ColorLutConstantBuffer.huesatcon, grading.HueSatCon);
        material.SetColor(ColorLutConstantBuffer.colorFilter, grading.ColorFilter);
        material.SetVector(ColorLutConstantBuffer.tonemapParams1, grading.Tonemap1);
        material.SetVector(ColorLutConstantBuffer.tonemapParams2, grading.Tonemap2);
        if (procedureColorLutTexture == null)
        {
            var format = RenderTextures.GetRenderTextureFormat(ColorRtForamt.RGB111110Float, isNeedAlpha: false);
            procedureColorLutTexture = RenderTexture.GetTemporary(PostMaths.LutWidth, PostMaths.LutSize, format: format);
            procedureColorLutTexture.Name = "ProcedureColorLutTexture";
        }
        var commands = CommandBuffer.Get(BufferName);
        commands.Blit(TargetId.None, procedureColorLutTexture, material);
        RenderPipelineUtil.RunAndRevertTarget(context, commands);
        bakedGrading = grading;
        IsProcedureColorLutTextureDirty = false;
    }

    private void ApplyToUber(Texture? table, bool isUserColorLut)
    {
        Shader.SetGlobalTexture(ColorLutConstantBuffer.colorLutTexture, table);
        var factor = isUserColorLut ? colorLookup.contribution.Value : float.Exp2(colorAdjustments.postExposure.Value);
        uberData.colorLutIsActed = true;
        uberData.isUserColorLut = isUserColorLut;
        uberData.lutParams = PostMaths.LutSampleParams(PostMaths.LutWidth, PostMaths.LutSize, factor);
    }

    /// <summary>Everything that a baked table depends on.</summary>
    private readonly record struct Grading(ActiveFlag Active, Vector4 ColorBalance, Vector4 HueSatCon, Color ColorFilter, Vector4 Tonemap1, Vector4 Tonemap2);

    private static class ColorLutConstantBuffer
    {
        public static readonly int lutParams = Shader.Id("_Lut_Params");
        public static readonly int colorBalance = Shader.Id("_ColorBalance");
        public static readonly int colorLutTexture = Shader.Id("_ColorLutTexture");
        public static readonly int huesatcon = Shader.Id("_HueSatCon");
        public static readonly int colorFilter = Shader.Id("_ColorFilter");
        public static readonly int tonemapParams1 = Shader.Id("_TonemapParams1");
        public static readonly int tonemapParams2 = Shader.Id("_TonemapParams2");
    }
}
