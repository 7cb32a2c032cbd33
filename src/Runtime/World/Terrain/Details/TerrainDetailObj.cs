using System.Numerics;

namespace SrpEngine.Terrain;

/// <summary>One kind of detail with the placements of all its instances. While it is spawned it owns their renderer.</summary>
[Saved]
public sealed partial class TerrainDetailObj
{
    /// <summary>Its first mesh renderer gives mesh and material, its root rotation and scale.</summary>
    public GameObject? prefab;
    public Mesh? meshLod1;
    public Mesh? meshLod2;

    /// <summary>Relative to the layer's object.</summary>
    public List<Vector3> positions = [];

    /// <summary>Degrees; 0 for instances beyond the list.</summary>
    public List<float> rotaionsOffsetY = [];

    /// <summary>1 for instances beyond the list.</summary>
    public List<float> scales = [];

    /// <summary>For authoring tools; kept in the order of the instances.</summary>
    public List<uint> flags = [];

    /// <summary>Tilts the instances with the ground.</summary>
    public bool needNormal;

    /// <summary>For authoring tools.</summary>
    public Color bakeShadowColor;

    private Vector3 spwanOrignalPosWS;
    private List<Vector3> positionsWS = [];
    private Rect spawnRect;
    private bool isDirty;
    private bool isInGPUTerrain;
    private SRPTerrainData? terrainData;

    public TerrainDetailRenderer? renderer { get; private set; }

    /// <summary>What the details grow on; they are hidden with it.</summary>
    internal GameObject? Ground { get; set; }

    internal bool IsGroundShown => Ground == null || Ground.ActiveInHierarchy;

    public List<Vector3> PositionsOS => positions;

    public List<Vector3> PositionsWS
    {
        get
        {
            if (positionsWS.Count == 0)
                positionsWS = positions.ConvertAll(position => position + spwanOrignalPosWS);
            return positionsWS;
        }
    }

    public int DetailisObjCount => positions.Count;

    public Vector3 SpwanOrignalPosWS => spwanOrignalPosWS;

    public void Spawn(Vector3 spwanOrignalPosWS, Rect spawnRect, bool isInGPUTerrain, SRPTerrainData terrainData)
    {
        if (renderer is not null)
            return;
        this.terrainData = terrainData;
        this.isInGPUTerrain = isInGPUTerrain;
        if (!this.spwanOrignalPosWS.IsNear(spwanOrignalPosWS) || this.spawnRect != spawnRect)
            (this.spwanOrignalPosWS, this.spawnRect, isDirty) = (spwanOrignalPosWS, spawnRect, true);
        renderer = CreateRenderer(terrainData);
        if (renderer is not null)
            Terrains.Instance.AddDrawPass(renderer);
    }

    public void DelSpawn()
    {
        (spwanOrignalPosWS, spawnRect) = (Vector3.Zero, default);
        if (renderer is null)
            return;
        Terrains.Instance.RemoveDrawPass(renderer);
        renderer.Dispose();
        renderer = null;
    }

    public void SetDrity()
    {
        isDirty = true;
        renderer?.SetDirty();
    }

    /// <summary>Whether the prefab's shader fetches the transforms that the culling kernel has found visible.</summary>
    private bool CanDrawIndirectly() =>
        prefab.OrNull()?.GetComponentInChildren<MeshRenderer>(includeInactive: true).OrNull()?.SharedMaterial is not { } material
        || material.Shader.Mentions("terrain_ObjectToWorldRWTex");

    private TerrainDetailRenderer? CreateRenderer(SRPTerrainData owner)
    {
        var setting = SRPEngine.GetPipelineAsset() is { } asset ? asset.terrainSetting.detail : new DetailSetting { useGPUDriven = false };
        var (gpuThreshold, instancingThreshold) = Application.IsPlaying ? (setting.gpuDrivenThresholdCount, setting.instaningThresoldCount) : (0, 0);
        if (setting.useGPUDriven && DetailisObjCount >= gpuThreshold && SystemInfos.IsSupportComputeShader() && CanDrawIndirectly())
            return new TerrainDetailRendererGPU(this, owner);
        if (DetailisObjCount >= instancingThreshold)
            return new TerrainDetailRendererCPU(this, owner);
        return DetailisObjCount > 0 ? new TerrainDetailMeshRendererCPU(this, owner) : null;
    }
}
