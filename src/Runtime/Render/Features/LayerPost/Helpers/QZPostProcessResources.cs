namespace QZPostProcessing;

/// <summary>The shaders of the layer post stack. What an asset file doesn't name is filled with the program's own.</summary>
public sealed class QZPostProcessResources : DataAsset
{
    public Shaders shaders = new();

    protected override void OnEnable()
    {
        Fill(ref shaders.bloom, "QZ/Bloom");
        Fill(ref shaders.copyStd, "Brennik/Copy");
        Fill(ref shaders.uber, "QZ/Uber");
        Fill(ref shaders.lut2DBaker, "QZ/Lut2DBaker");
        Fill(ref shaders.wave, "QZ/Wave");
        Fill(ref shaders.finalPass, "QZ/FinalPass");
        Fill(ref shaders.depthOfField, "QZ/DepthOfField");
    }

    private static void Fill(ref Shader? shader, string name) => shader = shader.OrNull() ?? Shader.Find(name);

    /// <summary>One shader for each step of the stack.</summary>
    [Saved]
    public sealed class Shaders
    {
        public Shader? bloom;
        public Shader? copyStd;
        public Shader? uber;
        public Shader? lut2DBaker;
        public Shader? wave;
        public Shader? finalPass;
        public Shader? depthOfField;
    }
}
