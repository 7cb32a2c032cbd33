using SrpEngine;

/// <summary>
/// An image effect for the built-in camera path that draws with one material: blur or bloom, colour lookup, image filters, chromatic
/// aberration and vignette.
/// </summary>
[ScriptType]
public sealed partial class MobilePostProcessing : Behaviour, IImageEffect
{
    private const int FlatLut = 2;

    public bool Blur;
    public float BlurAmount = 1f;

    /// <summary>Its red channel says where the image is blurred.</summary>
    public Texture? BlurMask;

    /// <summary>The depth of the blur pyramid, from 1 to 5.</summary>
    public int NumberOfPasses = 3;

    /// <summary>Takes the blur's place while both are on.</summary>
    public bool Bloom;
    public Color BloomColor = Color.White;
    public float BloomAmount = 1f;
    public float BloomThreshold;
    public float softKnee = 0.5f;

    public bool LUT;

    /// <summary>2 looks colours up in a 2D texture, anything else in a 3D one.</summary>
    public int LutDimension = FlatLut;
    public float LutAmount;

    /// <summary>A strip of 16 slices of 16 × 16 texels, with green growing downwards.</summary>
    public Texture2D? SourceLut;

    // All are neutral at 0.
    public bool ImageFiltering;
    public float Contrast;
    public float Brightness;
    public float Saturation;
    public float Exposure;
    public float Gamma;

    public bool ChromaticAberration;
    public float Offset;

    public bool Vignette;
    public float VignetteValue = 1f;

    /// <summary>Null uses the program's own shader.</summary>
    public Material? material;

    private readonly ShaderCheck shaderCheck = new("mobile post-processing");
    private Material? ownMaterial;
    private int previousLutDimension;
    private Texture2D? previous;
    private Texture2D? converted2D;
    private Texture3D? converted3D;

    protected override void OnFrame()
    {
        if (LutDimension == previousLutDimension && SourceLut == previous)
            return;
        (previousLutDimension, previous) = (LutDimension, SourceLut);
        if (SourceLut == null || !LutConversion.TryRead(SourceLut, out var texels))
            return;
        DestroyConverted();
        if (LutDimension == FlatLut)
            converted2D = LutConversion.To2D(texels);
        else
            converted3D = LutConversion.To3D(texels);
    }

    protected override void OnDestroy()
    {
        DestroyConverted();
        DestroyNow(ownMaterial);
    }

    private void DestroyConverted()
    {
        DestroyNow(converted2D);
        DestroyNow(converted3D);
    }
}
