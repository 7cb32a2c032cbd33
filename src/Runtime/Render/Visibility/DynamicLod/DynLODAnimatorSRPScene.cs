namespace SrpEngine.DynLOD;

/// <summary>Parks a scene's animated objects while they are out of sight.</summary>
[ScriptOpen]
public sealed class DynLODAnimatorSRPScene : ParkingScene
{
    public GameObject? dynLodAniCullingRoot;
    public GameObject? dynLodAniCullingRootBack;
    public DynLODAnimatorSceneData? sceneLODsData;

    private protected override ParkingCulling? CreateCulling() =>
        dynLodAniCullingRoot != null && dynLodAniCullingRootBack != null && sceneLODsData != null
            ? new DynLODAnimatorCullingCpu(sceneLODsData, dynLodAniCullingRoot, dynLodAniCullingRootBack, sceneData)
            : null;
}
