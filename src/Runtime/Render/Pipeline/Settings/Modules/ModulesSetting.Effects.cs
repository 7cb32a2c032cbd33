namespace SrpEngine;

// Effects: what is skipped or simplified.
public sealed partial class ModulesSetting
{
    /// <summary>Which effects are skipped or simplified. Lists are searched for an item whose mask has a bit in common with the effect's.</summary>
    [ScriptOpen]
    [Saved]
    public sealed class EffectSetting
    {
        [NotSaved]
        public bool isDirty;
        public int budgetPerFrame = 10000;

        /// <summary>Gives effects sorting orders.</summary>
        public bool useOrder;
        public bool useCulling;
        public List<CullingItem> cullings = [];
        public bool useDistanceCulling;
        public List<CullingDistanceItem> cullingDistances = [];
        public bool useQualityLod;
        public List<QualityLodItem> qualityLods = [];

        /// <summary>Culls effects whose parts are small on average.</summary>
        public bool useAvageSizeCulling;
        public int[] avageSizeCullingDitance = [30, 40];
        public int avageSizeCountLimit = 3;
        public int avageSizeCalceSizeLimit = 20;
    }

    [Saved]
    public sealed class CullingItem
    {
        [AssetMaskAtrribute]
        public int assetMask = 1;
        public float cullingNear = 30f;
        public float screenSizeCulling = 0.1f;
    }

    [Saved]
    public sealed class CullingDistanceItem
    {
        [AssetMaskAtrribute]
        public int assetMask = 1;
        public int distance;
    }

    /// <summary>Beyond the distance an effect's quality is at least this low.</summary>
    [Saved]
    public sealed class QualityLodItem
    {
        [AssetMaskAtrribute]
        public int assetMask = 1;
        public float distance;
        public SRPQualityLevel QualityLevel;
    }
}
