using System.Numerics;

namespace SrpEngine.Terrain;

/// <summary>Shows a terrain asset in a scene, with its lowest corner at the object. Of several with one asset the newest shows it.</summary>
public sealed class SRPTerrain : Behaviour
{
    public SRPTerrainData? terrainData;

    /// <summary>The asset whose renderers exist.</summary>
    private SRPTerrainData? actTerrainData;
    private bool isDirty;
    private bool isEnable;
    private bool isStarted;
    private Vector3 spawnPosition;

    /// <summary>Whether another object shows the asset, such as a new copy of a map that is about to go.</summary>
    private bool IsTakenOver => actTerrainData != null && actTerrainData.terrainObject != null && actTerrainData.terrainObject != GameObject;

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
        if (actTerrainData != null && !IsTakenOver)
        {
            actTerrainData.terrainObject = null;
            actTerrainData.DeleteAllTerrainLayerRenderers();
            actTerrainData.DelAllTerrainLayerDetails();
            actTerrainData.DestoryHeightMapTexture();
            SRPEngine.RemoveAsset(actTerrainData);
            Terrains.Instance.ReplaceDetailsAtOnce();
            if (actTerrainData != terrainData)
                actTerrainData.terrainSplats.OnDestory();
        }

        actTerrainData = terrainData;
        if (actTerrainData == null)
            return;
        if (isStarted)
            SRPEngine.AddAsset(actTerrainData, unloadWhenSceneChange: true);
        if (!isEnable || !IsActiveAndEnabled)
            return;

        // A render engine that was restarted has forgotten this terrain.
        Terrains.Instance.AddTerrain(this);
        if (IsTakenOver)
            actTerrainData.LeaveScene();
        actTerrainData.terrainObject = GameObject;
        foreach (var layer in actTerrainData.terrainLayers.Concat<TerrainLayerBase>(actTerrainData.detailLayers))
            layer.FindObject(this);
        spawnPosition = Transform.Position;
        actTerrainData.CreateAllTerrainLayerRenderers();
        actTerrainData.SpawnAllTerrainLayerDetails();
    }

    public void Dispose()
    {
        if (actTerrainData != null && !IsTakenOver)
        {
            SRPEngine.RemoveAsset(actTerrainData);
            actTerrainData.Dispose();
        }
        actTerrainData = null;
    }

    /// <summary>Takes the details along, just before they are drawn: anything may have moved the terrain in this frame.</summary>
    internal void MoveDetails()
    {
        if (actTerrainData != null && !IsTakenOver)
            actTerrainData.terrainDetailCullings.Offset = Transform.Position - spawnPosition;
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
        isDirty |= terrainData != actTerrainData || (actTerrainData != null && actTerrainData.terrainObject == null);
        TryRefresh();
    }

    protected override void OnDisable()
    {
        Terrains.Instance.RemoveTerrain(this);
        isEnable = false;
        SetDirty(isRefreshNow: true);
    }

    protected override void OnDestroy() => Dispose();
}
