namespace SrpEngine;

/// <summary>Switches that trade order and separate passes for speed.</summary>
[ScriptOpen]
public sealed class PipelineOptimizeSetting : DataAsset
{
    public string desc = "该优化文件配置得当将带来不少的性能提升，其他不影响品质效果，但却可能是各种奇奇怪怪的渲染Bug之源，使用该文件优化的人应该相当理解其优化原理和可能导致的渲染问题。因此出现渲染问题可以尝试关掉优化";

    /// <summary>Enables load and store actions for render targets.</summary>
    public bool useRenderBuffAction;

    /// <summary>Renderers on the layer <see cref="RenderingLayerMask.DefaultMidLod"/> get a cheaper pass of their own.</summary>
    public bool useForwardMidLod;
    public PreZSetting preZSetting = new();
    public SortSettting sortSettting = new();

    /// <summary>Everything opaque gets the cheaper pass.</summary>
    public bool forceUseShaderMid;

    /// <summary>UI cameras draw opaque objects too.</summary>
    public bool forceRenderUIOpaque;
    public bool openScenePlanarOcclusionCulling;

    public void MarkDirty() => sortSettting.isDirty = true;

    /// <summary>The depth pre-pass, which avoids shading hidden fragments.</summary>
    [ScriptOpen]
    [Saved]
    public sealed class PreZSetting
    {
        public bool usePreZ;

        /// <summary>Limits the pre-pass to alpha-tested geometry.</summary>
        public bool onlyAlphaTest = true;
    }

    /// <summary>The order of draws.</summary>
    [Saved]
    public sealed class SortSettting
    {
        [NotSaved]
        public bool isDirty;

        /// <summary>Puts the two orders below in place of the usual ones.</summary>
        public bool useSortOptimize;
        public SortFlags opaqueSortingCriteria = SortFlags.RenderQueue | SortFlags.OptimizeStateChanges;
        public SortFlags transparentSortingCriteria = SortFlags.CommonTransparent;
        public bool useStaticSortingOrder;
    }
}
