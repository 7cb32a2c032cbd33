namespace Engine;

/// <summary>The state and passes of one material for one draw list, cached for all renderers that use it.</summary>
internal struct MaterialPasses
{
    /// <summary>The number of the draw list that this entry is valid for.</summary>
    public long List;

    /// <summary>Null if nothing of the material is drawn.</summary>
    public MaterialState? State;

    public ShaderPass[] Passes;
    public int PassCount;
    public int Queue;
}
