namespace SrpEngine.LOD;

/// <summary>The cheaper forms of a material.</summary>
[Saved]
public struct MaterialInfo()
{
    public Material? originalMaterial;

    /// <summary>The mid material, then the low one; either may be missing.</summary>
    public Material?[] lowMaterials = [];
}
