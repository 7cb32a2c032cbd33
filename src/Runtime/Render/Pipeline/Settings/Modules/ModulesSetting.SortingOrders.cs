namespace SrpEngine;

// Sorting orders that follow the camera.
public sealed partial class ModulesSetting
{
    /// <summary>Draws what is near before what is far by giving renderers sorting orders.</summary>
    [Saved]
    public sealed class DynamicSortingOrderSetting
    {
        [NotSaved]
        public bool isDirty;
        public bool useDynaimcSortingOrder;

        /// <summary>The first item of a renderer's type counts.</summary>
        public List<DynamicSortingOptimizeItem> sortOptimizes = [];
    }

    [Saved]
    public sealed class DynamicSortingOptimizeItem
    {
        public SortingAssetType assetType;

        /// <summary>From here on a renderer counts as far, in metres.</summary>
        public int distance;
    }

    public enum SortingAssetType { Scene = 0, Role = 1 }
}
