namespace SrpEngine;

/// <summary>The sorting orders that modules give to renderers, from the lowest to the highest of each range.</summary>
public static class SortingOrderRange
{
    public static readonly (int Low, int High) EffectSortingOrderRange = (0, 32767);
    public static readonly (int Low, int High) DynamicSortingOrderRange = (-32000, -1);
    public static readonly (int Low, int High) staticSortingOrderRange = (-32767, -32001);
}
