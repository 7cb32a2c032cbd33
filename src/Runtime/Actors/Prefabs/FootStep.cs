using Brennik;

/// <summary>The print, dust and sound of a footstep.</summary>
[Saved]
public sealed class FootStep
{
    public string footStepEventName = "";
    public float footStepDelay;
    public string footNodeHierarchyPath = "";
    public Footprint? footprint;
    public EffectControl? footStepDust;
    public AssetID footAsset = new();
    public string footAssetGoName = "";
    public AssetID footAudioAsset = new();
    public string footAudioName = "";
}
