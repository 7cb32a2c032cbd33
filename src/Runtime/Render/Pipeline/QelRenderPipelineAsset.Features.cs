namespace SrpEngine;

// Features that are assets take part as long as this list holds them.
public sealed partial class QelRenderPipelineAsset
{
    private readonly List<BaseScriptableRender> lastRenderFeautes = [];

    private bool isDirty = true;

    /// <summary>Registers the listed features anew if the list or one of them has changed.</summary>
    public void TryAddConfigureFeatures()
    {
        if (!isDirty && !lastRenderFeautes.Exists(static feature => feature.isDirty))
            return;
        foreach (var feature in lastRenderFeautes)
            Features.Instance.RemoveFeature(feature);
        lastRenderFeautes.Clear();
        foreach (var feature in renderFeatures)
        {
            if (feature == null)
                continue;
            feature.Startup();
            lastRenderFeautes.Add(feature);
        }
    }
}
