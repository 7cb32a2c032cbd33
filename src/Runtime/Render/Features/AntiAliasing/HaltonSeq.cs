namespace SrpEngine.Taa;

/// <summary>The Halton low-discrepancy sequence.</summary>
public static class HaltonSeq
{
    /// <summary>The radical inverse of an index; 0 for an index below 1.</summary>
    public static float Get(int index, int radix)
    {
        var result = 0f;
        for (var fraction = 1f / radix; index > 0; index /= radix, fraction /= radix)
            result += fraction * (index % radix);
        return result;
    }
}
