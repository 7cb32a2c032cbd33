using SrpEngine;

/// <summary>The game's default UI material and the names of its own rendering layers.</summary>
public sealed class QZPipelineResources : BasePipelineResources
{
    private const int PipelineLayerCount = 15;

    public Materials materials = new();
    public string[] renderingLayerMaskNames = [];

    public override Material? defaultUIMaterial => materials.uiDefault;

    public override void GetRenderingLayerMaskNames(string[] names)
    {
        for (var i = 0; i < renderingLayerMaskNames.Length && PipelineLayerCount + i < names.Length; i++)
            names[PipelineLayerCount + i] = renderingLayerMaskNames[i];
    }

    /// <summary>The materials that replace the pipeline's.</summary>
    [Saved]
    public sealed class Materials
    {
        public Material? uiDefault;
    }
}
