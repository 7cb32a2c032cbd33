/*
 * Draw builds the scene objects, but only when the details are dirty: it gathers the instances,
 * destroys the old objects and instantiates the prefab once for each matrix. Prepare then shows or
 * hides the objects by their distance from the camera, through the rendering layer mask, on every
 * id-th call. The lists instances and detailObjectRenderers are filled and cleared together.
 */
using System.Numerics;

namespace SrpEngine.Terrain;

/// <summary>Makes a scene object of each of a few instances, and hides those that are far away.</summary>
public sealed class TerrainDetailMeshRendererCPU : TerrainDetailRenderer
{
    /// <summary>The number of live renderers of this kind.</summary>
    private static int Counter;

    /// <summary>
    /// Owned by this renderer, which destroys them on a rebuild and in Dispose.
    /// </summary>
    private readonly List<GameObject> instances = [];
    private readonly List<Renderer> detailObjectRenderers = [];

    /// <summary>Frames between two distance checks. It differs between renderers, which spreads their work.</summary>
    private readonly int id;

    /// <summary>Frames until the next check.</summary>
    private int index;

    /// <summary>
    /// The interval grows with the number of live renderers: the first checks on every call, the
    /// third on every third.
    /// </summary>
    public TerrainDetailMeshRendererCPU(TerrainDetailObj detailObject, SRPTerrainData terrainData) : base(detailObject, terrainData) =>
        id = index = ++Counter;

    public override void Prepare(PipelineContext pipelineContext)
    {
        if (--index > 0)
            return;
        index = id;
        var cameraPosition = pipelineContext.camera.ViewPosition;
        var cullDistance = pipelineContext.terrainSetting.detail.instaningCullDistance;
        // No distance is −1 or less, so this hides every instance while the ground is hidden.
        if (!detailObject.IsGroundShown)
            cullDistance = -1;
        foreach (var renderer in detailObjectRenderers)
        {
            // The entry may be null, as a prefab need not contain a renderer. A mask of 0 puts the
            // renderer on no layer, while its object stays active.
            if (renderer != null)
                renderer.RenderingLayerMask = Vector3.Distance(renderer.Transform.Position, cameraPosition) <= cullDistance ? (uint)RenderingLayerMask.Default : 0u;
        }
    }

    public override void Draw(PipelineContext pipelineContext)
    {
        var setting = pipelineContext.terrainSetting.detail;
        // Returning here leaves isDirty set, so the build is tried again on the next call.
        if (setting.analyze.off || !isDirty || !CheckValid())
            return;
        // Must precede CreateMeshRenderers, which reads the matrices of the gathered instances.
        GatherDetailInfo(isGPUDriven: false, setting.cpuSetting.densityCulling.tileSize);
        DelAllMeshRenderers();
        CreateMeshRenderers();
        isDirty = false;
    }

    public override void Dispose()
    {
        // Lowers the count, so renderers made later get shorter intervals. An id may then occur
        // twice, which only makes two renderers check equally often.
        Counter--;
        DelAllMeshRenderers();
    }

    private void CreateMeshRenderers()
    {
        var parent = terrainData.terrainObject.OrNull()?.Transform;
        foreach (ref readonly var matrix in objToWorldMatrixs.AsSpan())
        {
            var instance = EngineObject.Instantiate(detailObject.prefab!);
            instance.Transform.SetPositionAndRotation(matrix.Position + terrainData.DetailOffset, matrix.RotationPart());
            // A column's length is the scale along that axis, whatever the rotation: a first
            // column of (0, 0, −2) gives 2.
            instance.Transform.LocalScale = new Vector3(matrix.Column(0).Length(), matrix.Column(1).Length(), matrix.Column(2).Length());
            instance.Transform.SetParent(parent);
            instances.Add(instance);
            detailObjectRenderers.Add(instance.GetComponentInChildren<Renderer>(includeInactive: true)!);
        }
    }

    private void DelAllMeshRenderers()
    {
        foreach (var instance in instances)
            EngineObject.Destroy(instance);
        instances.Clear();
        detailObjectRenderers.Clear();
    }
}
