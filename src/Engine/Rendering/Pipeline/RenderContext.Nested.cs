namespace Engine;

// Rendering one camera while another is being rendered.
public sealed partial class RenderContext
{
    private static readonly int FogOffId = KeywordSet.Id("SCENE_FOG_OFF");

    /// <summary>
    /// Renders a camera to the end with the built-in path, since pipelines aren't re-entrant, and then restores the outer camera's
    /// targets, view and lights.
    /// </summary>
    internal void RenderNested(Camera camera, Camera? outer)
    {
        var targets = Targets.Save();
        var view = ViewBlock.Save();
        var invertCulling = RenderStates.InvertCulling;
        var isFogOff = ShaderValues.GlobalKeywords.Has(FogOffId);
        var (outerResultCount, outerLights, outerMainLight) = (usedResults, lightSource, mainLightIndex);
        try
        {
            ShaderValues.GlobalKeywords.Set(FogOffId, false);
            BuiltInPath.Render(this, camera);
        }
        finally
        {
            Camera.Current = outer;
            usedResults = outerResultCount;
            RenderStates.InvertCulling = invertCulling;
            ShaderValues.GlobalKeywords.Set(FogOffId, isFogOff);
            Targets.Restore(targets);
            ViewBlock.Restore(view);
            if (outer != null)
            {
                SetCameraPosition(outer);
                LodGroup.SelectLevels(outer);
                RendererTable.Refresh();
            }
            lightSource = null;
            if (outerLights is not null)
                SetLights(outerLights, outerMainLight);
        }
    }
}
