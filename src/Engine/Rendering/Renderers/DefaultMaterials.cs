namespace Engine;

/// <summary>Materials for renderers that have none.</summary>
internal static class DefaultMaterials
{
    public static Material Surface => GraphicsSettings.PipelineAsset is { } asset && asset != null && asset.DefaultMaterial is { } material && material != null
        ? material
        : BuiltIn;

    private static Material BuiltIn => field = field.OrNull() ?? new Material(Shader.Find("Brennik/Lit")) { Name = "Default", HideFlags = HideFlags.DontUnload };
}
