namespace Engine;

/// <summary>The global shader values and keywords, and the lookup order of properties.</summary>
internal static class ShaderValues
{
    public static PropertySheet Global { get; } = new();

    public static KeywordSet GlobalKeywords { get; } = new();

    private static readonly PropertyValue Missing;

    /// <summary>Property block, material, global, default of the shader.</summary>
    public static ref readonly PropertyValue Find(int id, Shader shader, MaterialState material, PropertySheet? block)
    {
        int index;
        if (block is not null && (index = block.IndexOf(id)) >= 0)
            return ref block.At(index);
        for (var state = material; state is not null; state = state.ParentState)
        {
            if ((index = state.Values.IndexOf(id)) >= 0)
                return ref state.Values.At(index);
        }
        if ((index = Global.IndexOf(id)) >= 0 && Global.At(index).Kind != PropertyKind.None)
            return ref Global.At(index);
        if ((index = shader.Defaults.IndexOf(id)) >= 0)
            return ref shader.Defaults.At(index);
        return ref Missing;
    }
}
