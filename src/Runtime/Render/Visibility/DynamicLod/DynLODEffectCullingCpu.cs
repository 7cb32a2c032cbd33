using SrpEngine.PVS;

namespace SrpEngine.DynLOD;

/// <summary>Parks the effects that the camera's visibility cell hides.</summary>
public sealed class DynLODEffectCullingCpu : ParkingCulling
{
    public DynLODEffectCullingCpu(GameObject cullingRoot, GameObject cullingRootBack, DynLODEffectSceneData data, SRPSceneData? sceneData)
        : base(cullingRoot, cullingRootBack) => GatherRendererInfos(sceneData, data.keyList, bounds: null, findProblem: static _ => null);

    public override void Culling(PipelineContext pipelineContext)
    {
        var cells = FindCells();
        for (var i = 0; i < objects.Count; i++)
            SetParked(i, Locate(i, out _) && !SRPSceneOcclusionCulling.IsVisible(cells, objects[i].SceneIndex));
    }
}
