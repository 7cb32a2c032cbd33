/*
 * Keeps a layer's detail objects and spawns or removes them together. SpawnTerrainLayerDetails and
 * DelTerrainLayerDetails switch isSpawning, and while it is set, an added detail is spawned at
 * once. Spawn takes the origin and area from GetSpawnRect, which reads them from the terrain or
 * the mesh renderer of the layer's object.
 */
using System.Numerics;

namespace SrpEngine.Terrain;

/// <summary>The grass and small objects on one scene object: the terrain itself, or a mesh laid over it.</summary>
[Saved]
public sealed class TerrainDetailLayer(TerrainDrawDrivenType onTerrainDrivenType) : TerrainLayerBase
{
    public List<TerrainDetailObj> detailObjs = [];

    /// <summary>GPUDriven snaps the instances to the heightmap, CPUDriven keeps their heights. It doesn't choose their renderers.</summary>
    public TerrainDrawDrivenType layerDrivenType = onTerrainDrivenType;

    /// <summary>
    /// Stays true for as long as the details are spawned, not just during the call; it makes
    /// repeated spawn and delete calls do nothing.
    /// </summary>
    private bool isSpawning;

    /// <summary>
    /// A layer made this way spawns nothing until layerDrivenType is set to something other than
    /// None.
    /// </summary>
    public TerrainDetailLayer() : this(TerrainDrawDrivenType.None)
    {
    }

    /// <summary>The origin of the instances' positions, and the area of the layer's object in x and z; zero if it has none.</summary>
    public void GetSpawnRect(out Vector3 spwanOrignalPosWS, out Rect rect)
    {
        (spwanOrignalPosWS, rect) = (Vector3.Zero, default);
        var target = layerObject;
        if (target == null)
        {
            Log.Error($"找不到{layerPath}");
            return;
        }

        var renderer = target.GetComponent<MeshRenderer>();
        var terrain = target.GetComponent<SRPTerrain>();
        // The terrain's own size counts on a GPU-driven layer, or where there is no mesh renderer
        // to measure; otherwise the renderer's bounds do.
        if (terrain != null && terrain.terrainData != null && (layerDrivenType == TerrainDrawDrivenType.GPUDriven || renderer == null))
        {
            spwanOrignalPosWS = target.Transform.Position;
            rect = new Rect(spwanOrignalPosWS.X, spwanOrignalPosWS.Z, terrain.terrainData.terrainSize.X, terrain.terrainData.terrainSize.Z);
        }
        else if (renderer != null)
        {
            // The origin is the object's position, not the area's corner: a mesh 40 wide and
            // centred on its object at x = 100 has its origin at 100, but its area starts at 80.
            var (min, max) = (renderer.Bounds.Min, renderer.Bounds.Max);
            spwanOrignalPosWS = target.Transform.Position;
            rect = new Rect(min.X, min.Z, max.X - min.X, max.Z - min.Z);
        }
        else
        {
            Log.Error($"丢失MeshRenderer组件！{target.Name}");
        }
    }

    public void SpawnTerrainLayerDetails(SRPTerrainData terrainData)
    {
        if (isSpawning || layerDrivenType == TerrainDrawDrivenType.None)
            return;
        isSpawning = true;
        foreach (var detail in detailObjs)
            Spawn(detail, terrainData);
    }

    public void DelTerrainLayerDetails()
    {
        if (!isSpawning)
            return;
        isSpawning = false;
        foreach (var detail in detailObjs)
            detail.DelSpawn();
    }

    /// <summary>
    /// A prefab can be in the layer only once; null and repeated templates are ignored.
    /// </summary>
    public void AddDetailObject(GameObject? template, SRPTerrainData terrainData)
    {
        if (template == null || detailObjs.Exists(detail => detail.prefab == template))
            return;
        detailObjs.Add(new TerrainDetailObj { prefab = template });
        if (isSpawning)
            Spawn(detailObjs[^1], terrainData);
    }

    public void DeleteDetailObject(GameObject? template)
    {
        // FindAll returns a list of its own, so removing from detailObjs inside the loop is
        // allowed.
        foreach (var detail in detailObjs.FindAll(detail => detail.prefab == template))
        {
            detail.DelSpawn();
            detailObjs.Remove(detail);
        }
    }

    public void SetDetailObjectDirty()
    {
        foreach (var detail in detailObjs)
            detail.SetDrity();
    }

    private void Spawn(TerrainDetailObj detail, SRPTerrainData terrainData)
    {
        GetSpawnRect(out var origin, out var rect);
        detail.Ground = layerObject;
        // Positions are stored without DetailOffset, which is added back when they are drawn;
        // leaving it in here would count it twice.
        detail.Spawn(origin - terrainData.DetailOffset, rect, layerDrivenType == TerrainDrawDrivenType.GPUDriven, terrainData);
    }
}
