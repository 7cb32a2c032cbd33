namespace Engine;

/// <summary>The materials of particles and trails that have none.</summary>
internal static class EffectMaterials
{
    private static Material? dot;
    private static Material? band;

    /// <summary>The render pipeline's default particle material, or else a soft dot.</summary>
    public static Material Particle
    {
        get
        {
            var pipeline = GraphicsSettings.PipelineAsset;
            var material = pipeline != null ? pipeline.DefaultParticleMaterial : null;
            return material != null ? material : GetOrCreate(ref dot, "SOFT_DOT");
        }
    }

    /// <summary>A band with soft edges.</summary>
    public static Material Trail => GetOrCreate(ref band, "SOFT_BAND");

    private static Material GetOrCreate(ref Material? material, string keyword)
    {
        if (material == null)
        {
            material = new Material(Shader.Find("Brennik/Particle")) { Name = "Default Effect", HideFlags = HideFlags.DontUnload };
            material.EnableKeyword(keyword);
        }
        return material;
    }
}
