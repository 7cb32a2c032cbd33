/*
 * Records the bloom pyramid and hands its result to the uber pass through the shared UberData.
 * Execute acts in the camera render step once the shader check yields a material: Render filters
 * the bright parts into level 0, blurs them into ever smaller levels and combines these upwards
 * again, then ApplyToUber publishes the texture id with the intensity, tint and dirt. Each level
 * has a Down and an Up target, and the result always ends in Up 0.
 */
using System.Numerics;
using static SrpEngine.PipelinePostProcessingSetting;

namespace SrpEngine;

/// <summary>Blurs the bright parts of the image down a pyramid and up again, for the uber pass to add.</summary>
public sealed class BloomPost(UberData uberData) : IPost
{
    /// <summary>
    /// Sizes the id arrays and caps LevelCount, so a level index stays within them.
    /// </summary>
    private const int MaxLevels = 8;

    private readonly ShaderCheck shaderCheck = new("bloom");
    private readonly Bloom bloom = Volumes.Stack.Get<Bloom>();

    /// <summary>
    /// The values are passed to Blit as pass indices, so their order must match the passes of the
    /// bloom shader.
    /// </summary>
    private enum Pass { Prefilter, BlurHorizontal, BlurVertical, Upsample }

    public bool IsOpening(PipelineContext context) =>
        context.postProcessing.IsOpenPostComponent(context, PostProcessingFlag.Bloom) && bloom.IsActive();

    public AttributeFlag GetAttributeFlag(PipelineContext context) => AttributeFlag.Intermediate;

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep != ProcessStep.CamerRender || !shaderCheck.TryGetMaterial(pipelineContext, pipelineContext.resources.postShaders.bloom, out var material))
            return;
        Render(pipelineContext, material);
        ApplyToUber();
    }

    /// <summary>
    /// The longer side sets the limit, then the configured size and MaxLevels, with at least one
    /// level. For 512 x 256 and a pyramid size of 5, Log2 gives 9, less 1 is 8, so the result is 5.
    /// A 3 x 2 target gives 0, which is raised to 1.
    /// </summary>
    internal static int LevelCount(int width, int height, int pyramidSize) =>
        Math.Max(Math.Min(BitOperations.Log2((uint)Math.Max(width, height)) - 1, Math.Min(pyramidSize, MaxLevels)), 1);

    private static TargetId Down(int level) => TargetId.Named(BloomConstantBuffer.bloomMipDown[level]);

    private static TargetId Up(int level) => TargetId.Named(BloomConstantBuffer.bloomMipUp[level]);

    private static void AcquireLevel(CommandBuffer commands, int level, int width, int height, ColorRtForamt format)
    {
        // Each level halves the size by a shift: level 3 of 512 x 256 is 64 x 32.
        var descriptor = new RenderTextureDescriptor(width >> level, height >> level, RenderTextures.GetRenderTextureFormat(format, isNeedAlpha: false));
        commands.AcquireTarget(BloomConstantBuffer.bloomMipDown[level], descriptor);
        commands.AcquireTarget(BloomConstantBuffer.bloomMipUp[level], descriptor);
    }

    private void Render(PipelineContext context, Material material)
    {
        var settings = context.postProcessing;
        RenderTextures.GetRenderTextureSize(settings.bloomPrefilterSize, out var width, out var height);
        var levels = LevelCount(width, height, settings.bloomPyramidSize);
        var threshold = Color.ToLinear(bloom.threshold.Value);
        // Keeps the blend factor off both extremes: the default scatter of 0.7 becomes 0.68.
        var scatter = float.Lerp(0.05f, 0.95f, bloom.scatter.Value);
        material.SetVector(BloomConstantBuffer.bloomParams, new Vector4(scatter, bloom.clamp.Value, threshold, threshold * 0.5f));

        var commands = CommandBuffer.Get("PostPosing Bloom");
        AcquireLevel(commands, 0, width, height, ColorRtForamt.RGB111110Float);
        // Without further levels the bright parts are the result.
        commands.Blit(RenderTarget.Instance.GetIntermediateColorRT(), levels == 1 ? Up(0) : Down(0), material, (int)Pass.Prefilter);
        for (var level = 1; level < levels; level++)
        {
            AcquireLevel(commands, level, width, height, settings.bloomPyramidFormat);
            // Up serves as scratch space for the horizontal pass here; the way back up overwrites
            // it on all levels but the smallest.
            commands.Blit(Down(level - 1), Up(level), material, (int)Pass.BlurHorizontal);
            commands.Blit(Up(level), Down(level), material, (int)Pass.BlurVertical);
        }
        // Starts one above the smallest level, so with a single level it does not run.
        for (var level = levels - 2; level >= 0; level--)
        {
            // The smallest level has its finished blur in Down, the others their combined result
            // in Up. With four levels, level 2 reads Down 3, level 1 reads Up 2 and level 0 reads
            // Up 1.
            commands.SetGlobalTexture(BloomConstantBuffer.mainTexLowMip, level == levels - 2 ? Down(level + 1) : Up(level + 1));
            commands.Blit(Down(level), Up(level), material, (int)Pass.Upsample);
        }
        for (var level = 0; level < levels; level++)
        {
            commands.ReleaseTarget(BloomConstantBuffer.bloomMipDown[level]);
            // Up 0 stays acquired, because the uber pass still has to sample it.
            if (level > 0)
                commands.ReleaseTarget(BloomConstantBuffer.bloomMipUp[level]);
        }
        RenderPipelineUtil.RunAndRevertTarget(context, commands);
    }

    private void ApplyToUber()
    {
        var tint = bloom.tint.Value.ToLinear();
        var dirt = bloom.dirtTexture.Value.OrNull() ?? Texture2D.Black;
        uberData.bloomIsActed = true;
        // Intensity goes in X as it is, and the tint follows in linear space.
        uberData.bloomParams = new Vector4(bloom.intensity.Value, tint.R, tint.G, tint.B);
        uberData.bloomTexture = BloomConstantBuffer.bloomMipUp[0];
        uberData.bloomDirtScaleOffset = PostMaths.CoverScreen(dirt, Math.Max(Cameras.cameraWidth, 1), Math.Max(Cameras.camerHeight, 1));
        uberData.bloomDirtTexture = dirt;
        uberData.bloomDirtIntensity = bloom.dirtIntensity.Value;
    }

    private static class BloomConstantBuffer
    {
        public static readonly int bloomParams = Shader.Id("_Params");
        public static readonly int mainTexLowMip = Shader.Id("_MainTexLowMip");
        public static readonly int[] bloomMipUp = LevelIds("_BloomMipUp");
        public static readonly int[] bloomMipDown = LevelIds("_BloomMipDown");

        private static int[] LevelIds(string name) => [.. Enumerable.Range(0, MaxLevels).Select(level => Shader.Id(name + level))];
    }
}
