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

    /// <summary>What can be seen from the camera's cell; null if nothing is hidden.</summary>
    internal byte[]? VisibleSet => enable ? curVisibleObjs : null;

    public static void SetEnable(bool enable) => Instance.OrNull()?.enable = enable;

    /// <summary>Whether a scene object can be seen from the camera's cell; true for those that the set doesn't know.</summary>
    public static bool IsOcclusionVisible(int sceneIndex) => IsVisible(Instance, sceneIndex);

    /// <summary>The same, by the cells of the scene that the object belongs to: each scene counts its objects on its own.</summary>
    public static bool IsOcclusionVisible(GameObject? sceneObject, int sceneIndex) => IsVisible(Find(sceneObject.OrNull()?.Scene), sceneIndex);

    /// <summary>Whether planar reflections deserve their full quality in the camera's cell.</summary>
    public static bool IsPlanarHighQuality() => Instance is not { VisibleSet: not null } instance || instance.usePlanarHighQuality;

    /// <summary>The cells that count for a scene: of several, those that were enabled last.</summary>
    internal static SRPSceneOcclusionCulling? Find(Scene? scene)
    {
        for (var i = Instances.Count - 1; i >= 0; i--)
        {
            if (ReferenceEquals(Instances[i].GameObject.Scene, scene))
                return Instances[i];
        }
        return null;
    }

    internal static bool IsVisible(SRPSceneOcclusionCulling? cells, int sceneIndex) =>
        cells.OrNull()?.VisibleSet is not { } set || (uint)sceneIndex >= (uint)set.Length || set[sceneIndex] != 0;

    protected override void OnEnable()
    {
        if (Find(GameObject.Scene) != null)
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
        var position = camera.ViewPosition;
        var cellIndex = data.GetCellIndex(position.X, position.Y, position.Z);
        if (cellIndex < 0)
            return;
        var cell = data.GetCell(cellIndex);
        usePlanarHighQuality = cell.usePlanarHighQuality;
        curVisibleObjs = data.GetPVSInfo(cell.pvsInfoIndex)?.visibleObjs;
    }
}
