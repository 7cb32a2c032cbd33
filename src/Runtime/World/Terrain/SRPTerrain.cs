using System.Numerics;

namespace SrpEngine.Terrain;

/// <summary>Shows a terrain asset in a scene, with its lowest corner at the object.</summary>
public sealed class SRPTerrain : Behaviour
{
    public SRPTerrainData? terrainData;

    /// <summary>The asset whose renderers exist.</summary>
    private SRPTerrainData? actTerrainData;
    private bool isDirty;
    private bool isEnable;
    private bool isStarted;
    private Vector3 spawnPosition;

    /// <summary>Has the renderers and details created anew, now or in the next frame.</summary>
    public void SetDirty(bool isRefreshNow)
    {
        isDirty = true;
        if (isRefreshNow)
            TryRefresh();
    }

    public void TryRefresh()
    {
        if (!isDirty)
            return;
        isDirty = false;
        if (actTerrainData != null)
        {
            actTerrainData.DeleteAllTerrainLayerRenderers();
            actTerrainData.DelAllTerrainLayerDetails();
            actTerrainData.DestoryHeightMapTexture();
            SRPEngine.RemoveAsset(actTerrainData);
            if (actTerrainData != terrainData)
                actTerrainData.terrainSplats.OnDestory();
        }

        actTerrainData = terrainData;
        if (actTerrainData == null)
            return;
        actTerrainData.terrainObject = GameObject;
        if (isStarted)
            SRPEngine.AddAsset(actTerrainData, unloadWhenSceneChange: true);
        if (!isEnable || !IsActiveAndEnabled)
            return;

        // A render engine that was restarted has forgotten this terrain.
        Terrains.Instance.AddTerrain(this);
        spawnPosition = Transform.Position;
        actTerrainData.CreateAllTerrainLayerRenderers();
        actTerrainData.SpawnAllTerrainLayerDetails();
    }

    public void Dispose()
    {
        if (actTerrainData != null)
            actTerrainData.Dispose();
        actTerrainData = null;
    }

    protected override void OnEnable()
    {
        isEnable = true;
        SetDirty(isRefreshNow: true);
        Terrains.Instance.AddTerrain(this);
    }

    protected override void OnStart()
    {
        isStarted = true;
        if (actTerrainData != null)
            SRPEngine.AddAsset(actTerrainData, unloadWhenSceneChange: true);
    }

    protected override void OnFrame()
    {
        isDirty |= terrainData != actTerrainData;
        TryRefresh();

        if (actTerrainData != null)
            actTerrainData.terrainDetailCullings.Offset = Transform.Position - spawnPosition;
    }

    protected override void OnDisable()
    {
        Terrains.Instance.RemoveTerrain(this);
        isEnable = false;
        SetDirty(isRefreshNow: true);
        RefreshOthers();
    }

    protected override void OnDestroy()
    {
        if (actTerrainData != null)
            SRPEngine.RemoveAsset(actTerrainData);
        Dispose();
        RefreshOthers();
    }

    /// <summary>The renderers belong to the asset, so they have gone for a clone of this terrain too.</summary>
    private void RefreshOthers()
    {
        if (terrainData != null)
            Terrains.Instance.RefreshTerrains(terrainData);
    }
}
