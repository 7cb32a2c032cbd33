using SrpEngine.Modules;

namespace SrpEngine.LOD;

/// <summary>A renderer under LOD control, with the state that it is restored to.</summary>
public sealed class LODRenderer(int sceneIndex, int lodIndex, MeshFilter filter, MeshRenderer renderer, SceneLightMapInfo sceneLightMapInfos)
{
    private const uint midShaderMask = (uint)RenderingLayerMask.DefaultMidLod;
    private const uint defaultMask = ~(uint)RenderingLayerMask.Default;
    private const uint ShaderLayers = midShaderMask | ~defaultMask;
    private const uint ShadowLayer = (uint)RenderingLayerMask.ShadowCaster;

    /// <summary>The index into the visibility sets of the cells.</summary>
    public readonly int sceneIndex = sceneIndex;

    /// <summary>The index into the <see cref="SceneLODsData"/>.</summary>
    public readonly int lodIndex = lodIndex;
    public readonly MeshFilter filter = filter;
    public readonly MeshRenderer renderer = renderer;
    public readonly uint originalLayerMask = renderer.RenderingLayerMask;
    public readonly Mesh? originalMesh = filter.SharedMesh;
    public readonly Material? originalMat = renderer.SharedMaterial;

    private bool active = true;
    private bool isForcedOff;
    private bool useMidShader;
    private bool hasDroppedShadow;
    private int lodLevel;
    private int? originalSortingOrder;

    public Material? midMat { get; init; }

    public Material? lowMat { get; init; }

    /// <summary>Whether it is the camera's cell that hides it, as opposed to its size.</summary>
    internal bool IsHiddenByCell { get; set; }

    public bool IsInValid() => filter == null || renderer == null || originalMesh == null;

    public Mesh? GetSharedMesh() => filter.SharedMesh;

    /// <summary>The level of the mesh that is set.</summary>
    public int GetLodLevel() => lodLevel;

    public bool IsActive() => active;

    /// <param name="active">Whether the camera can see it.</param>
    /// <param name="isForceUpdateRendering">Without this an inactive renderer goes on drawing, which keeps its shadow.</param>
    /// <returns>Whether anything changed.</returns>
    public bool SetActive(bool active, bool isForceUpdateRendering)
    {
        var forceOff = !active && isForceUpdateRendering;
        if (this.active == active && isForcedOff == forceOff)
            return false;
        this.active = active;
        if (isForcedOff != forceOff)
            renderer.ForceRenderingOff = isForcedOff = forceOff;
        return true;
    }

    /// <summary>Moves the renderer to the mid-LOD pass or back. Its other layers belong to other owners, such as the proxies.</summary>
    /// <returns>Whether its layers changed.</returns>
    public bool UseShaderMid(bool useMid)
    {
        if (useMidShader == useMid)
            return false;
        useMidShader = useMid;
        return SetLayers(ShaderLayers, useMid ? midShaderMask : originalLayerMask);
    }

    /// <summary>Takes a shadow caster off the shadow layer or puts it back; other renderers never get onto it.</summary>
    /// <returns>Whether its layers changed.</returns>
    public bool SetShadowCaster(bool isShadowCaster)
    {
        if (isShadowCaster ? !hasDroppedShadow : (renderer.RenderingLayerMask & ShadowLayer) == 0)
            return false;
        hasDroppedShadow = !isShadowCaster;
        return SetLayers(ShadowLayer, isShadowCaster ? ShadowLayer : 0);
    }

    public void SwitchMidMat() => SwitchMaterial(midMat);

    public void SwitchLowMat() => SwitchMaterial(lowMat);

    /// <summary>Undoes a switch. A material that a script has given the renderer meanwhile stays.</summary>
    public void RevertSharedMat()
    {
        if (originalSortingOrder is not null)
            SwitchMaterial(originalMat);
    }

    public void UpdateSortingOrder(Material material) => renderer.SortingOrder = StaticSortingOrders.Instance.AddMaterial(material);

    /// <summary>Sets a level's mesh and its lightmap region; the offset is where that level's lightmaps start in the table.</summary>
    public void SetSharedMesh(Mesh? mesh, int lodLevel, int lightMpaIndexOffset)
    {
        this.lodLevel = lodLevel;
        if (ReferenceEquals(filter.SharedMesh, mesh))
            return;
        filter.SharedMesh = mesh;
        if (lodLevel >= sceneLightMapInfos.lightMapInfos.Length)
            return;
        var region = sceneLightMapInfos.lightMapInfos[lodLevel];
        var offset = lodLevel == 0 ? SceneLightmaps.FirstIndexFor(renderer) : lightMpaIndexOffset;
        renderer.LightmapIndex = region.lightMapIndex < 0 ? region.lightMapIndex : offset + region.lightMapIndex;
        renderer.LightmapScaleOffset = region.lightmapScaleOffset;
    }

    /// <summary>Restores material, layers and mesh; a hidden renderer stays hidden.</summary>
    public void RevertAll()
    {
        if (filter == null || renderer == null)
            return;
        RevertSharedMat();
        if (originalSortingOrder is { } order)
            renderer.SortingOrder = order;
        originalSortingOrder = null;
        UseShaderMid(false);
        SetShadowCaster(true);
        if (originalMesh != null && lodLevel != 0)
            SetSharedMesh(originalMesh, 0, 0);
    }

    private void SwitchMaterial(Material? material)
    {
        if (material == null || renderer.SharedMaterial == material)
            return;
        originalSortingOrder ??= renderer.SortingOrder;
        renderer.SharedMaterial = material;
        UpdateSortingOrder(material);
    }

    private bool SetLayers(uint which, uint values)
    {
        var before = renderer.RenderingLayerMask;
        renderer.RenderingLayerMask = (before & ~which) | (values & which);
        return renderer.RenderingLayerMask != before;
    }
}
