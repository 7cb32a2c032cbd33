/*
 * Holds the shaders and materials that the pipeline draws with, grouped into small saved classes,
 * and completes them when the asset is enabled. OnEnable passes fields by ref to the Fill
 * overloads, which replace only null, so what the asset assigns wins. Shaders are completed first,
 * because the lit default materials are built from them. The overridden properties just read these
 * fields, so before OnEnable has run they return what the asset holds, which may be null.
 */
namespace SrpEngine;

/// <summary>The shaders and materials that the pipeline works with. What an asset file doesn't name is filled with the pipeline's own.</summary>
public sealed class PipelineResources : BasePipelineResources
{
    public DefaultMaterials defaultMaterials = new();
    public FeatureMaterials featureMaterials = new();
    public PostShaders postShaders = new();
    public PostMaterials postMaterials = new();
    public BuiltinShaders builtinShaders = new();
    public TerrainShaders terrainShaders = new();
    public SSPRShaders ssprShaders = new();

    /// <summary>The names of the rendering layers, from the first bit on.</summary>
    public string[] renderingLayerMaskNames = [];

    public override Material? defaultMaterial => defaultMaterials.pbrLit;

    public override Material? defaultParticleMaterial => defaultMaterials.particle;

    public override Material? defaultTerrainMaterial => defaultMaterials.terrainPbrLit;

    public override Material? defaultUIMaterial => defaultMaterials.uiDefault;

    public override Shader? defaultShader => builtinShaders.pbrLit;

    public override Shader? terrainDetailGrassShader => terrainShaders.grass;

    /// <summary>
    /// Copies only as many names as both arrays have room for. With 3 names and an array of 32, the
    /// first 3 entries are written and the other 29 keep their contents; with 5 names and an array
    /// of 2, the last 3 names are dropped.
    /// </summary>
    public override void GetRenderingLayerMaskNames(string[] names) =>
        renderingLayerMaskNames.AsSpan(0, Math.Min(names.Length, renderingLayerMaskNames.Length)).CopyTo(names);

    protected override void OnEnable()
    {
        var shaders = builtinShaders;
        Fill(ref shaders.pbrLit, "Brennik/Lit");
        Fill(ref shaders.phongLit, "Brennik/Lit");
        Fill(ref terrainShaders.grass, "SrpEngine/TerrainDetail");
        Fill(ref shaders.blit, "Brennik/Copy");
        Fill(ref shaders.blendBlit, "SrpEngine/BlendBlit");
        Fill(ref shaders.finalBlit, "SrpEngine/FinalBlit");
        Fill(ref shaders.copyDepth, "Brennik/CopyDepth");
        // Fill has overloads for Shader and Material only, so compute shaders are checked by hand,
        // here and for ssprCS.
        if (shaders.copyDepthCS == null)
            shaders.copyDepthCS = ComputeShader.Find("SrpEngine/CopyDepthCS");
        // Has to follow the shaders above: the lit materials are made from shaders.pbrLit and
        // shaders.phongLit, which could still be null earlier.
        var materials = defaultMaterials;
        Fill(ref materials.pbrLit, shaders.pbrLit);
        Fill(ref materials.phongLit, shaders.phongLit);
        // Shares its shader with pbrLit but, if unset, gets a Material of its own, so setting a
        // property on one leaves the other alone.
        Fill(ref materials.terrainPbrLit, shaders.pbrLit);
        // The null check stands outside Fill so that the keyword is enabled only on a material
        // created here; one that the asset assigns keeps its own keywords.
        if (materials.particle == null)
        {
            Fill(ref materials.particle, Shader.Find("Brennik/Particle"));
            materials.particle!.EnableKeyword("SOFT_DOT");
        }
        Fill(ref materials.uiDefault, Shader.Find("Qel/UIDefault"));
        Fill(ref featureMaterials.blur, Shader.Find("SrpEngine/Blur"));
        // Takes the same shader as blur, so KEEP_ALPHA needs a separate material. Again an
        // assigned one isn't touched.
        if (featureMaterials.uiBlur == null)
        {
            Fill(ref featureMaterials.uiBlur, Shader.Find("SrpEngine/Blur"));
            featureMaterials.uiBlur!.EnableKeyword("KEEP_ALPHA");
        }
        Fill(ref featureMaterials.waveDistortion, Shader.Find("SrpEngine/WaveDistortion"));
        Fill(ref featureMaterials.lensFlare, Shader.Find("SrpEngine/LensFlare"));
        if (ssprShaders.ssprCS == null)
            ssprShaders.ssprCS = ComputeShader.Find("SrpEngine/SSPR");
        Fill(ref postShaders.bloom, "SrpEngine/Post/Bloom");
        Fill(ref postShaders.depthOfField, "SrpEngine/Post/DepthOfField");
        Fill(ref postShaders.colorLut, "SrpEngine/Post/ColorLut");
        Fill(ref postShaders.uber, "SrpEngine/Post/Uber");
        Fill(ref postShaders.ambientOcclusion, "SrpEngine/Post/AmbientOcclusion");
        Fill(ref postShaders.motionBlur, "SrpEngine/Post/MotionBlur");
        Fill(ref postMaterials.radiaBlurMat, Shader.Find("SrpEngine/Post/RadialBlur"));
    }

    private static void Fill(ref Shader? resource, string shader) => resource = resource != null ? resource : Shader.Find(shader);

    /// <summary>
    /// Callers that pass Shader.Find(...) run that lookup even if the material is already set, as
    /// arguments are evaluated before the call; only the Material is created on demand.
    /// </summary>
    private static void Fill(ref Material? resource, Shader? shader) =>
        resource = resource != null ? resource : new Material(shader) { HideFlags = HideFlags.DontUnload };

    [Saved]
    public sealed class DefaultMaterials
    {
        public Material? pbrLit;
        public Material? phongLit;
        public Material? particle;
        public Material? terrainPbrLit;
        public Material? uiDefault;
    }

    /// <summary>For render features.</summary>
    [Saved]
    public sealed class FeatureMaterials
    {
        public Material? blur;
        public Material? waveDistortion;
        public Material? uiBlur;
        public Material? lensFlare;
        /// <summary>
        /// OnEnable doesn't fill this one, so it stays null unless something else assigns it.
        /// </summary>
        public Material? pvsEditor;
    }

    [Saved]
    public sealed class PostShaders
    {
        public Shader? bloom;
        public Shader? depthOfField;
        public Shader? colorLut;
        public Shader? uber;
        public Shader? ambientOcclusion;
        public Shader? motionBlur;
    }

    [Saved]
    public sealed class PostMaterials
    {
        public Material? radiaBlurMat;
    }

    [Saved]
    public sealed class BuiltinShaders
    {
        public Shader? pbrLit;
        public Shader? phongLit;

        /// <summary>Copies a texture, with scaling.</summary>
        public Shader? blit;

        /// <summary>Composites the low-resolution transparents over the scene.</summary>
        public Shader? blendBlit;

        /// <summary>Blits the finished frame to the camera's target.</summary>
        public Shader? finalBlit;

        /// <summary>Copies depth, also into another size.</summary>
        public Shader? copyDepth;

        /// <summary>Copies depth into a texture that compute shaders can write.</summary>
        public ComputeShader? copyDepthCS;
    }

    [Saved]
    public sealed class TerrainShaders
    {
        public Shader? grass;
    }

    [Saved]
    public sealed class SSPRShaders
    {
        public ComputeShader? ssprCS;
    }
}
