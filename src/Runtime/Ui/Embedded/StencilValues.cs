/// <summary>Reads and writes the six stencil properties that UI, role and effect materials have in common.</summary>
internal static class StencilValues
{
    /// <summary>The index of a value.</summary>
    public const int Reference = 1, ReadMask = 4;

    private static readonly string[] StencilPropertyName =
        ["_StencilComp", "_Stencil", "_StencilOp", "_StencilWriteMask", "_StencilReadMask", "_ColorMask"];

    /// <summary>Always passes, keeps the stencil, and draws all colour channels.</summary>
    public static ReadOnlySpan<int> Unmasked => [8, 0, 0, 255, 255, 15];

    public static int[] Read(Material material)
    {
        var values = Unmasked.ToArray();
        for (var i = 0; i < values.Length; i++)
        {
            if (material.HasProperty(StencilPropertyName[i]))
                values[i] = material.GetInt(StencilPropertyName[i]);
        }
        return values;
    }

    /// <summary>Fewer than six values leave the later properties unchanged.</summary>
    public static void Write(Material material, ReadOnlySpan<int> values)
    {
        for (var i = 0; i < Math.Min(values.Length, StencilPropertyName.Length); i++)
        {
            if (material.HasProperty(StencilPropertyName[i]))
                material.SetInt(StencilPropertyName[i], values[i]);
        }
    }
}
