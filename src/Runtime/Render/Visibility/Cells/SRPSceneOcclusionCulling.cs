namespace SrpEngine.PVS;

/// <summary>Publishes the visibility set of the cell that holds the main camera. Outside all cells everything is visible.</summary>
[ScriptOpen]
[CallbackOrder(AfterCameraRigs)]
public sealed class SRPSceneOcclusionCulling : Behaviour
{
    private const int AfterCameraRigs = 1000;

    private static readonly List<SRPSceneOcclusionCulling> Instances = [];

    public PVSData? data;
    public bool enable = true;

    private byte[]? curVisibleObjs;
    private bool usePlanarHighQuality;

    /// <summary>Of the enabled components, the one that was enabled last.</summary>
    public static SRPSceneOcclusionCulling? Instance => Instances.Count > 0 ? Instances[^1] : null;

    public bool Enable
    {
        get => enable;
        set => enable = value;
    }

    private static byte[]? VisibleSet => Instance is { enable: true } instance ? instance.curVisibleObjs : null;

    public static void SetEnable(bool enable) => Instance.OrNull()?.enable = enable;

    /// <summary>Whether a scene object can be seen from the camera's cell; true for those that the set doesn't know.</summary>
    public static bool IsOcclusionVisible(int sceneIndex) => VisibleSet is not { } set || (uint)sceneIndex >= (uint)set.Length || set[sceneIndex] != 0;

    /// <summary>Whether planar reflections deserve their full quality in the camera's cell.</summary>
    public static bool IsPlanarHighQuality() => VisibleSet is null || Instance!.usePlanarHighQuality;

    protected override void OnEnable()
    {
        if (Instances.Count > 0)
            Log.Error("[SRPSceneOcclusionCulling]当前场景存在多个实例");
        Instances.Add(this);
    }

    protected override void OnDisable()
    {
        Instances.Remove(this);
        curVisibleObjs = null;
    }

    protected override void OnLateFrame()
    {
        curVisibleObjs = null;
        var camera = Cameras.mainCamera;
        if (camera == null || data == null)
            return;
        var position = camera.Transform.Position;
        var cellIndex = data.GetCellIndex(position.X, position.Y, position.Z);
        if (cellIndex < 0)
            return;
        var cell = data.GetCell(cellIndex);
        usePlanarHighQuality = cell.usePlanarHighQuality;
        curVisibleObjs = data.GetPVSInfo(cell.pvsInfoIndex)?.visibleObjs;
    }
}
