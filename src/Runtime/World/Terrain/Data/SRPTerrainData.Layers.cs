namespace SrpEngine.Terrain;

// Finding, adding and removing layers. Each layer object has at most one layer of each kind.
public sealed partial class SRPTerrainData
{
    /// <summary>Changes how the ground and the details of <see cref="terrainObject"/> are drawn, adding the layers that it lacks.</summary>
    public void SetTerrainDrawDriven(TerrainDrawDrivenType drawDrivenType)
    {
        this.drawDrivenType = drawDrivenType;
        var isDrawn = drawDrivenType != TerrainDrawDrivenType.None;

        var layer = GetTerrainLayer(terrainObject);
        if (layer is null && isDrawn)
        {
            AddTerrainLayer(terrainObject, drawDrivenType);
        }
        else if (layer is not null && layer.drawDrivenType != drawDrivenType)
        {
            layer.DeleteTerrainRenderer();
            layer.drawDrivenType = drawDrivenType;
            layer.TryCreateTerrainRenderer(this);
        }

        var detailLayer = GetTerrainDetailLayer(terrainObject);
        if (detailLayer is null && isDrawn)
        {
            AddTerrainDetailLayer(terrainObject, drawDrivenType);
        }
        else if (detailLayer is not null && detailLayer.layerDrivenType != drawDrivenType)
        {
            detailLayer.DelTerrainLayerDetails();
            detailLayer.layerDrivenType = drawDrivenType;
            detailLayer.SpawnTerrainLayerDetails(this);
        }
    }

    /// <summary>Gives an object a layer; one of another type is replaced, without its textures.</summary>
    public void AddTerrainLayer(GameObject? layerObject, TerrainDrawDrivenType drawDrivenType)
    {
        var existing = GetTerrainLayer(layerObject);
        if (layerObject == null || existing?.drawDrivenType == drawDrivenType)
            return;
        RemoveTerrainLayer(existing);
        var layer = new TerrainLayer { drawDrivenType = drawDrivenType, layerObject = layerObject };
        layer.TryCreateTerrainRenderer(this);
        terrainLayers.Add(layer);
    }

    public void RemoveTerrainLayer(TerrainLayer? layer)
    {
        if (layer is not null && terrainLayers.Remove(layer))
            layer.DeleteTerrainRenderer();
    }

    public TerrainLayer? GetTerrainLayer(GameObject? layerObject) =>
        layerObject == null ? null : terrainLayers.Find(layer => layer.layerObject == layerObject);

    public TerrainLayer? GetGPUTerrainLayer() => terrainLayers.Find(static layer => layer.drawDrivenType == TerrainDrawDrivenType.GPUDriven);

    /// <summary>Gives an object a detail layer, or changes the type of the one it has. Nothing is spawned or deleted.</summary>
    public void AddTerrainDetailLayer(GameObject? layerObject, TerrainDrawDrivenType layerDrivenType)
    {
        if (GetTerrainDetailLayer(layerObject) is { } existing)
            existing.layerDrivenType = layerDrivenType;
        else if (layerObject != null)
            detailLayers.Add(new TerrainDetailLayer(layerDrivenType) { layerObject = layerObject });
    }

    public void RemoveTerrainDetailLayer(TerrainDetailLayer? layer)
    {
        if (layer is not null && detailLayers.Remove(layer))
            layer.DelTerrainLayerDetails();
    }

    public void RemoveAllTerrainDetailLayers()
    {
        DelAllTerrainLayerDetails();
        detailLayers.Clear();
    }

    public TerrainDetailLayer? GetTerrainDetailLayer(GameObject? layerObject) =>
        layerObject == null ? null : detailLayers.Find(layer => layer.layerObject == layerObject);
}
