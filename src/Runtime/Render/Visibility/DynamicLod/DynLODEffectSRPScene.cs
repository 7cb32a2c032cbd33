namespace SrpEngine.DynLOD;

/// <summary>Parks a scene's effects while the camera's visibility cell hides them.</summary>
[ScriptOpen]
public sealed class DynLODEffectSRPScene : ParkingScene
{
    public GameObject? dynLodEffectCullingRoot;
    public GameObject? dynLodEffectCullingRootBack;
    public DynLODEffectSceneData? sceneLODsData;

    private protected override ParkingCulling? CreateCulling() =>
        dynLodEffectCullingRoot != null && dynLodEffectCullingRootBack != null && sceneLODsData != null
            ? new DynLODEffectCullingCpu(dynLodEffectCullingRoot, dynLodEffectCullingRootBack, sceneLODsData, sceneData)
            : null;
}
