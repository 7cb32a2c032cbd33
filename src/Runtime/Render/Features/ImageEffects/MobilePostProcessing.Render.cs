/*
 * Draws the effect in one call per image: RenderImage picks the material, SetValues copies the
 * settings into it, DrawPyramid makes a blurred or bright-filtered copy when one is needed, and a
 * final pass puts everything together in the destination. The final pass reads the converted
 * lookup textures that OnFrame prepares, so a lookup shows only after that conversion. Keywords
 * switch the shader's stages, and they depend on whether the textures behind them exist. Temporary
 * textures change hands on the way: DrawPyramid releases its intermediate ones and RenderImage
 * releases the last.
 */
using SrpEngine;

// Drawing: the blur pyramid, then one final pass.
public sealed partial class MobilePostProcessing
{
    /// <summary>
    /// Shared by blur and vignette: a BlurAmount or VignetteValue of 1 reaches the shader as 2.5.
    /// </summary>
    private const float AmountScale = 2.5f;

    /// <summary>For each number of passes, the size divisors of the targets that the image goes through.</summary>
    private static readonly int[][] Pyramids = [[2], [4, 2], [4, 8, 4], [4, 8, 16, 8], [4, 8, 16, 8, 4]];

    /// <summary>
    /// The values are cast to shader pass indices, Copy being 0 and FinalWith3D 4, so their order
    /// must match the order of the passes in the shader.
    /// </summary>
    private enum Pass { Copy, Blur, BrightBlur, FinalWith2D, FinalWith3D }

    public void RenderImage(RenderTexture source, RenderTexture destination)
    {
        // The assigned material wins; otherwise one is created on first use and kept in
        // ownMaterial, which OnDestroy destroys.
        var effect = material != null ? material : ownMaterial = ownMaterial.OrNull() ?? new Material(Shader.Find("Game/PostEffect/MobilePostProcessing"));
        if (!shaderCheck.Passes(effect.Shader))
            return;
        SetValues(effect);
        var hasPyramid = (Blur || Bloom) && BlurAmount > 0f;
        // A NumberOfPasses outside 1 to 5 has no entry in Pyramids and yields null. With 6, for
        // example, both keywords below stay off and the image still gets its lookup, filters and
        // vignette.
        var blurred = hasPyramid && NumberOfPasses >= 1 && NumberOfPasses <= Pyramids.Length ? DrawPyramid(source, effect) : null;
        // Without a pyramid the shader gets the unblurred source, so bloom with a BlurAmount of 0
        // still has a texture to read.
        var blurTexture = hasPyramid ? blurred : source;
        effect.SetTexture(Ids.BlurTex, blurTexture);
        effect.SetKeyword("BLOOM", Bloom && blurTexture != null);
        effect.SetKeyword("BLUR", Blur && !Bloom && blurTexture != null);
        Graphics.Blit(source, destination, effect, (int)(LutDimension == FlatLut ? Pass.FinalWith2D : Pass.FinalWith3D));
        // The material outlives this call, so it must let go of the blurred texture before that
        // goes back to the pool.
        effect.SetTexture(Ids.BlurTex, null);
        RenderTexture.ReleaseTemporary(blurred);
    }

    /// <returns>A temporary texture, for the caller to release.</returns>
    private RenderTexture DrawPyramid(RenderTexture source, Material effect)
    {
        // Only the first step varies: bloom filters the bright parts there, and a single step
        // without bloom is a plain copy. Later steps all use Blur.
        var pass = Bloom ? Pass.BrightBlur : NumberOfPasses == 1 ? Pass.Copy : Pass.Blur;
        var current = source;
        // The caller has checked that NumberOfPasses is 1 to 5. With 3, a 1920 × 1080 source goes
        // through 480 × 270, 240 × 135 and 480 × 270, because each divisor applies to the source
        // and not to the step before.
        foreach (var divisor in Pyramids[NumberOfPasses - 1])
        {
            var next = RenderTexture.GetTemporary(source.Width / divisor, source.Height / divisor, format: source.Format);
            Graphics.Blit(current, next, effect, (int)pass);
            // A step's input is free once it has been drawn from, but the source belongs to the
            // caller.
            if (current != source)
                RenderTexture.ReleaseTemporary(current);
            (current, pass) = (next, Pass.Blur);
        }
        return current;
    }

    private void SetValues(Material effect)
    {
        effect.SetFloat(Ids.BlurAmount, BlurAmount * AmountScale);
        // White has a full red channel, so without a mask the blur covers the whole image.
        effect.SetTexture(Ids.MaskTex, BlurMask.OrNull() ?? Texture2D.White);
        effect.SetFloat(Ids.BloomAmount, BloomAmount);
        effect.SetColor(Ids.Color, BloomColor);
        effect.SetFloat(Ids.BloomThreshold, BloomThreshold);
        effect.SetVector(Ids.Threshold, PostMaths.ThresholdCurve(BloomThreshold, softKnee));

        // Needs the texture of the dimension in use, so the lookup stays off until OnFrame has
        // converted a readable SourceLut.
        effect.SetKeyword("LUT", LUT && (LutDimension == FlatLut ? converted2D != null : converted3D != null));
        effect.SetFloat(Ids.LutAmount, LutAmount);
        effect.SetTexture(Ids.LutTex2D, converted2D);
        effect.SetTexture(Ids.LutTex3D, converted3D);

        effect.SetKeyword("FILTER", ImageFiltering);
        effect.SetFloat(Ids.Contrast, Contrast + 1f);
        // Moves the neutral 0 to 0.5: -1 becomes 0 and 1 becomes 1. Contrast and Saturation become
        // factors around 1 instead.
        effect.SetFloat(Ids.Brightness, Brightness * 0.5f + 0.5f);
        effect.SetFloat(Ids.Saturation, Saturation + 1f);
        effect.SetFloat(Ids.Exposure, Exposure);
        effect.SetFloat(Ids.Gamma, Gamma);

        effect.SetKeyword("CHROMA", ChromaticAberration);
        effect.SetFloat(Ids.Offset, Offset);
        // The vignette has no keyword; a strength of 0 stands for off.
        effect.SetFloat(Ids.Vignette, Vignette ? VignetteValue * AmountScale : 0f);
    }

    private static class Ids
    {
        public static readonly int BlurTex = Shader.Id("_BlurTex");
        public static readonly int MaskTex = Shader.Id("_MaskTex");
        public static readonly int BlurAmount = Shader.Id("_BlurAmount");
        public static readonly int Color = Shader.Id("_Color");
        public static readonly int BloomAmount = Shader.Id("_BloomAmount");
        public static readonly int BloomThreshold = Shader.Id("_BloomThreshold");
        public static readonly int Threshold = Shader.Id("_Threshold");
        public static readonly int LutTex2D = Shader.Id("_LutTex2D");
        public static readonly int LutTex3D = Shader.Id("_LutTex3D");
        public static readonly int LutAmount = Shader.Id("_LutAmount");
        public static readonly int Contrast = Shader.Id("_Contrast");
        public static readonly int Brightness = Shader.Id("_Brightness");
        public static readonly int Saturation = Shader.Id("_Saturation");
        public static readonly int Exposure = Shader.Id("_Exposure");
        public static readonly int Gamma = Shader.Id("_Gamma");
        public static readonly int Offset = Shader.Id("_Offset");
        public static readonly int Vignette = Shader.Id("_Vignette");
    }
}
