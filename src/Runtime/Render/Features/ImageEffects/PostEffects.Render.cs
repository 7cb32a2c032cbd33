/*
 * Draws the stages that are switched on, in at most two steps. Combine applies bloom, colour
 * curves, saturation and vignette in one pass, and its result then goes through either
 * DrawMotionBlur or BlurAndWave. The materials come from BuildMaterials, which must have run after
 * the last change of a stage; RenderImage sees to that through rebuildResource. Temporary textures
 * are released by the method that asked for them, except the glow, which DrawGlow hands to
 * Combine, and displayTexture, which is kept between frames.
 */
using System.Numerics;
using SrpEngine;

// Drawing: the combine pass, then the blur or the motion blur.
public sealed partial class PostEffects
{
    private static readonly int ThresholdId = Shader.Id("_Threshhold");
    private static readonly int OffsetsId = Shader.Id("_Offsets");
    private static readonly int BloomTexId = Shader.Id("_BloomTex");
    private static readonly int BloomIntensityId = Shader.Id("_BloomIntensity");
    private static readonly int SaturationId = Shader.Id("_Saturation");
    private static readonly int CurveTexId = Shader.Id("_CurveTex");
    private static readonly int VignetteIntensityId = Shader.Id("_VignetteIntensity");
    private static readonly int BlurTextureId = Shader.Id("_BlurTexture");
    private static readonly int WaveStrengthId = Shader.Id("_WaveStrength");
    private static readonly int SampleDistId = Shader.Id("_fSampleDist");
    private static readonly int SampleStrengthId = Shader.Id("_fSampleStrength");

    /// <summary>
    /// What the child camera last drew, kept until the image size changes or the component is
    /// disabled.
    /// </summary>
    private RenderTexture? displayTexture;

    public void RenderImage(RenderTexture source, RenderTexture destination)
    {
        // Comes before any stage is looked at, since the rebuild can turn off stages whose shaders
        // are unusable.
        if (rebuildResource)
            BuildMaterials();
        // With no blur to follow, the combine pass can draw straight into the destination and
        // needs no temporary texture.
        if (!enableBlur && !enableMotionBlur)
        {
            if (HasCombineStage)
                Combine(source, destination);
            return;
        }
        var combined = HasCombineStage ? RenderTexture.GetTemporary(source.Width, source.Height) : null;
        if (combined != null)
            Combine(source, combined);
        // Motion blur is tested first, which is how it takes the blur's place while both are on.
        if (enableMotionBlur)
            DrawMotionBlur(combined.OrNull() ?? source, destination);
        else
            BlurAndWave(combined.OrNull() ?? source, destination);
        RenderTexture.ReleaseTemporary(combined);
    }

    private void Combine(RenderTexture source, RenderTexture destination)
    {
        // The values below are set whichever stages are on; the keywords from BuildMaterials
        // decide which of them the shader uses.
        var glow = enableBloom ? DrawGlow(source) : null;
        var material = combinePassMaterial!;
        material.SetTexture(BloomTexId, glow);
        material.SetFloat(BloomIntensityId, bloomIntensity);
        material.SetFloat(SaturationId, saturation);
        material.SetTexture(CurveTexId, curveTex);
        material.SetFloat(VignetteIntensityId, vignetteIntensity);
        Graphics.Blit(source, destination, material, pass: 0);
        RenderTexture.ReleaseTemporary(glow);
    }

    /// <returns>A temporary texture of a quarter of the size, for the caller to release.</returns>
    private RenderTexture DrawGlow(RenderTexture source)
    {
        var (width, height) = (source.Width, source.Height);
        // The child camera's picture replaces the image as the origin of the glow, but goes
        // through the same bright pass.
        var bloomSource = childCamera != null ? RenderChildCamera(childCamera, width, height) : source;
        var half = RenderTexture.GetTemporary(width / 2, height / 2);
        var ping = RenderTexture.GetTemporary(width / 4, height / 4);
        var pong = RenderTexture.GetTemporary(width / 4, height / 4);
        // A 1920 × 1080 image shrinks to 960 × 540 and then 480 × 270. From there ping and pong
        // alternate as input and output: bright pass into pong, vertical blur into ping,
        // horizontal blur into pong, which is therefore the one returned.
        Graphics.Blit(bloomSource, half);
        Graphics.Blit(half, ping, downSampleMaterial);
        brightPassMaterial!.SetVector(ThresholdId, (bloomThresholdColor * bloomThreshold).ToVector());
        Graphics.Blit(ping, pong, brightPassMaterial);
        Blur(pong, ping, PostMaths.VerticalBlurOffsets(bloomBlurSpread));
        // Width and height serve only for the aspect ratio. At 1920 × 1080 a spread of 2.5 gives
        // offsets of about 0.0049 vertically and 0.0027 horizontally, both about 5.3 pixels of the
        // full image.
        Blur(ping, pong, PostMaths.HorizontalBlurOffsets(bloomBlurSpread, width, height));
        RenderTexture.ReleaseTemporary(half);
        RenderTexture.ReleaseTemporary(ping);
        return pong;
    }

    private RenderTexture RenderChildCamera(Camera camera, int width, int height)
    {
        const int depthBits = 24;
        // Reuses the texture while its size still fits the image.
        if (displayTexture == null || displayTexture.Width != width || displayTexture.Height != height)
        {
            ReleaseDisplayTexture();
            displayTexture = RenderTexture.GetTemporary(width, height, depthBits);
        }
        camera.TargetTexture = displayTexture;
        camera.RenderWithShader(combinePassShader, "");
        return displayTexture;
    }

    private void ReleaseDisplayTexture()
    {
        // Detaches the camera before the texture goes back to the pool, but leaves alone a target
        // that other code has assigned.
        if (childCamera != null && childCamera.TargetTexture == displayTexture)
            childCamera.TargetTexture = null;
        RenderTexture.ReleaseTemporary(ref displayTexture);
    }

    private void Blur(RenderTexture source, RenderTexture destination, Vector4 offsets)
    {
        // Both directions of the glow share this material, so the offsets must be set right before
        // each draw.
        blurPassMaterial!.SetVector(OffsetsId, offsets);
        Graphics.Blit(source, destination, blurPassMaterial);
    }

    private void BlurAndWave(RenderTexture source, RenderTexture destination)
    {
        var (width, height) = (source.Width, source.Height);
        var size = source.Descriptor;
        var commands = CommandBuffer.Get("BlurAndWave");
        // Record also writes the shrunken size back into size. At a height of 1080 a spread of 2.5
        // is 5.27 texels, which halves to 2.64 and 1.32, so the image is halved twice.
        var small = Shrink.Record(commands, source, ref size, PostMaths.SpreadInTexels(BlurSpread, height));
        // Depth is removed here too, because a spread too small for any shrinking leaves the
        // source's own descriptor in size.
        commands.AcquireTarget(BlurTextureId, size with { DepthBits = 0 });
        blurPassMaterial!.SetVector(OffsetsId, PostMaths.VerticalBlurOffsets(BlurSpread));
        commands.Blit(small, TargetId.Named(BlurTextureId), blurPassMaterial);
        // The second direction has a material of its own, so its offsets don't overwrite the first
        // one's before the recorded passes run. Offsets are fractions of the image, so they hold
        // at the smaller size as well.
        wavePassMaterial!.SetVector(OffsetsId, PostMaths.HorizontalBlurOffsets(BlurSpread, width, height));
        wavePassMaterial.SetVector(WaveStrengthId, new Vector4(WaveStrength, WaveStrength, 0f, 0f));
        commands.Blit(TargetId.Named(BlurTextureId), destination, wavePassMaterial);
        commands.ReleaseTarget(BlurTextureId);
        // Has to run before the caller releases the combined texture that these commands read.
        commands.Execute();
        CommandBuffer.Release(commands);
    }

    private void DrawMotionBlur(RenderTexture source, RenderTexture destination)
    {
        motionBlurPassMaterial!.SetFloat(SampleDistId, MotionBlurDist);
        motionBlurPassMaterial.SetFloat(SampleStrengthId, MotionBlurStrength);
        var commands = CommandBuffer.Get("MotionBlur");
        LineBlur.Record(commands, source, motionBlurPassMaterial);
        // The smears must be drawn before pass 0 blends them in below. For a shader with at most
        // two passes LineBlur records nothing, and pass 0 works alone.
        commands.Execute();
        CommandBuffer.Release(commands);
        Graphics.Blit(source, destination, motionBlurPassMaterial, pass: 0);
    }
}
