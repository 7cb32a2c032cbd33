using SrpEngine.Modules;

namespace SrpEngine.LOD;

/// <summary>A renderer under LOD control. What a script sets on it wins over the reduced mesh and the cheaper materials.</summary>
public sealed class LODRenderer
{
    private const uint midShaderMask = (uint)RenderingLayerMask.DefaultMidLod;
    private const uint defaultMask = ~(uint)RenderingLayerMask.Default;

    /// <summary>The index into the <see cref="SceneLODsData"/>.</summary>
    public readonly int lodIndex;
    public readonly MeshFilter filter;
    public readonly MeshRenderer renderer;
    public readonly uint originalLayerMask;
    public readonly Mesh? originalMesh;
    public readonly Material originalMat;

    private readonly LodSource source;
    private readonly SceneLightMapInfo sceneLightMapInfos;
    private readonly Override<Renderer, Views> hidden = new(Renderer.HiddenState);
    private readonly Override<MeshFilter, Mesh?> reducedMesh = new(MeshFilter.MeshState);
    private readonly MaterialLayer levelMaterials;
    private readonly Override<Renderer, int> sortingOrder = new(Renderer.SortingOrderState);
    private readonly Override<Renderer, RenderingLayers> midLayer = new(Renderer.LayersState);
    private readonly Override<Renderer, RenderingLayers> noShadow = new(Renderer.LayersState);
    private readonly OverrideSet reducedLightmap = new();
    private Matrix4 placement;
    private bool isFree;
    private bool active = true;
    private int lodLevel;
    private Material? levelMaterial;

    internal LODRenderer(LodSource source, SceneLightMapInfo sceneLightMapInfos)
    {
        (_, lodIndex, filter, renderer, originalMesh, originalMat) = source;
        this.source = source;
        TakePlace();
        originalLayerMask = renderer.RenderingLayerMask;
        this.sceneLightMapInfos = sceneLightMapInfos;
        levelMaterials = new MaterialLayer((material, slot) => slot == 0 && material == originalMat ? levelMaterial! : material, MaterialRank.LevelOfDetail);
    }

    /// <summary>The index into the visibility sets of the cells; −1 while it doesn't stand where they were made for it.</summary>
    public int sceneIndex { get; private set; }

    public Material? midMat { get; init; }

    public Material? lowMat { get; init; }

    /// <summary>Whether it is the camera's cell that hides it, as opposed to its size.</summary>
    internal bool IsHiddenByCell { get; set; }

    /// <summary>Whether it shows another mesh than the one that the reduced ones were made from.</summary>
    internal bool HasOtherMesh => !ReferenceEquals(MeshFilter.MeshState.OwnValue(filter), originalMesh);

    /// <summary>Whether it is out of LOD control.</summary>
    public bool IsInValid() => isFree || filter == null || renderer == null || originalMesh == null;

    public Mesh? GetSharedMesh() => filter.SharedMesh;

    /// <summary>The level of the mesh that is set.</summary>
    public int GetLodLevel() => lodLevel;

    public bool IsActive() => active;

    /// <summary>Whether it is seen or casts a shadow.</summary>
    internal bool IsDrawn => !hidden.IsSet;

    /// <param name="active">Whether the camera can see it.</param>
    /// <param name="isForceUpdateRendering">Without this an inactive renderer goes on drawing, which keeps its shadow.</param>
    /// <returns>Whether anything changed.</returns>
    public bool SetActive(bool active, bool isForceUpdateRendering)
    {
        var forceOff = !active && isForceUpdateRendering;
        if (this.active == active && hidden.IsSet == forceOff)
            return false;
        this.active = active;
        if (forceOff)
            hidden.Set(renderer, Views.Main);
        else
            hidden.Clear();
        return true;
    }

    /// <summary>Moves the renderer to the mid-LOD pass or back. Its other layers belong to other owners, such as the proxies.</summary>
    /// <returns>Whether its layers changed.</returns>
    public bool UseShaderMid(bool useMid) =>
        midLayer.IsSet != useMid && SetLayers(midLayer, useMid, new RenderingLayers(midShaderMask | ~defaultMask, midShaderMask));

    /// <summary>Takes a shadow caster off the shadow layer or puts it back; other renderers never get onto it.</summary>
    /// <returns>Whether its layers changed.</returns>
    public bool SetShadowCaster(bool isShadowCaster) =>
        noShadow.IsSet == isShadowCaster && SetLayers(noShadow, !isShadowCaster, new RenderingLayers((uint)RenderingLayerMask.ShadowCaster));

    public void SwitchMidMat() => SwitchMaterial(midMat);

    public void SwitchLowMat() => SwitchMaterial(lowMat);

    /// <summary>Undoes a switch.</summary>
    public void RevertSharedMat()
    {
        levelMaterials.Clear();
        sortingOrder.Clear();
    }

    public void UpdateSortingOrder(Material material) => sortingOrder.Set(renderer, StaticSortingOrders.Instance.AddMaterial(material));

    /// <summary>Sets a level's mesh and its lightmap region; the offset is where that level's lightmaps start in the table.</summary>
    public void SetSharedMesh(Mesh? mesh, int lodLevel, int lightMpaIndexOffset)
    {
        var isSameLevel = this.lodLevel == lodLevel && ReferenceEquals(filter.SharedMesh, mesh);
        this.lodLevel = lodLevel;
        if (isSameLevel)
            return;
        if (lodLevel == 0)
            reducedMesh.Clear();
        else
            reducedMesh.Set(filter, mesh);
        if (lodLevel >= sceneLightMapInfos.lightMapInfos.Length)
            return;
        var region = sceneLightMapInfos.lightMapInfos[lodLevel];
        var offset = lodLevel == 0 ? SceneLightmaps.FirstIndexFor(renderer) : lightMpaIndexOffset;
        var index = region.lightMapIndex < 0 ? region.lightMapIndex : offset + region.lightMapIndex;
        if (lodLevel == 0)
        {
            reducedLightmap.Clear();
            (renderer.LightmapIndex, renderer.LightmapScaleOffset) = (index, region.lightmapScaleOffset);
            return;
        }
        reducedLightmap.Set(Renderer.LightmapIndexState, renderer, index);
        reducedLightmap.Set(Renderer.LightmapScaleOffsetState, renderer, region.lightmapScaleOffset);
    }

    /// <returns>Whether it has moved since the last call.</returns>
    internal bool FollowMove() => renderer != null && !source.IsAt(placement) && TakePlace();

    /// <summary>Ends the control of a renderer whose mesh scripts have destroyed: it is drawn like any other.</summary>
    internal void FreeIfMeshIsGone()
    {
        if (isFree || renderer == null || originalMesh != null)
            return;
        SetActive(true, isForceUpdateRendering: false);
        RevertAll();
        isFree = true;
    }

    /// <summary>Restores material, layers and mesh; a hidden renderer stays hidden.</summary>
    public void RevertAll()
    {
        if (filter == null || renderer == null)
            return;
        RevertSharedMat();
        UseShaderMid(false);
        SetShadowCaster(true);
        if (lodLevel != 0)
            SetSharedMesh(originalMesh, 0, 0);
    }

    private bool TakePlace()
    {
        placement = renderer.Transform.LocalToWorld;
        sceneIndex = source.IsInPlace ? source.SceneIndex : -1;
        return true;
    }

    /// <summary>Any other material is a script's, and stays.</summary>
    private void SwitchMaterial(Material? material)
    {
        if (material == null || (levelMaterials.IsSet && levelMaterial == material))
            return;
        levelMaterial = material;
        levelMaterials.Clear();
        levelMaterials.Set(renderer);
        if (Renderer.MaterialsState.OwnValue(renderer) is [var own, ..] && own == originalMat)
            UpdateSortingOrder(material);
        else
            sortingOrder.Clear();
    }

    private bool SetLayers(Override<Renderer, RenderingLayers> owner, bool isOn, RenderingLayers layers)
    {
        var before = renderer.RenderingLayerMask;
        if (isOn)
            owner.Set(renderer, layers);
        else
            owner.Clear();
        return renderer.RenderingLayerMask != before;
    }
}
