namespace Engine;

/// <summary>What a list of draws takes from one material, worked out once for all that use it.</summary>
internal struct MaterialChoice
{
    /// <summary>The list that this was worked out for.</summary>
    public long List;

    /// <summary>None if nothing of the material is drawn.</summary>
    public MaterialState? State;

    public ShaderPass[] Passes;
    public int PassCount;
    public int Queue;
}
