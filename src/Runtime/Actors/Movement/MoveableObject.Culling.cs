using System.Numerics;
using SrpEngine.Modules;

// Whether the main camera sees the model, for the scripts and for other components of the model.
public sealed partial class MoveableObject
{
    /// <summary>Called after each change of visibility.</summary>
    [ScriptMember, NotSaved] public Action<bool>? visibleChangeCallBack;

    private readonly List<ICulling> cullings = [];
    private SrpSceneObj? srpSceneObj;
    private bool isVisible = true;
    private bool enableCulling = true;

    /// <summary>Without culling the model counts as visible. Disabling the component switches it on again.</summary>
    [ScriptMember]
    public bool EnableCulling
    {
        get => enableCulling;
        set
        {
            if (enableCulling == value)
                return;
            enableCulling = value;
            if (!IsActiveAndEnabled)
                return;
            if (value)
                CullingHandle.Enable();
            else
                StopCulling();
        }
    }

    private SrpSceneObj CullingHandle => srpSceneObj ??= new SrpSceneObj(Transform.Position, Vector3.One) { visibleChangedCallBack = OnVisibleChanged };

    /// <summary>Sets the extents of the culling box and centres it on the model. The box doesn't follow the model by itself.</summary>
    [ScriptMember]
    public void SetCullingBounds(float x, float y, float z) => CullingHandle.SetCullingBounds(Transform.Position, new Vector3(x, y, z));

    /// <summary>The observer is told the present state at once.</summary>
    public void AddCullingObj(ICulling culling)
    {
        if (cullings.Contains(culling))
        {
            Log.Error("[MoveableObject] AddCullingObj 重复插入", this);
            return;
        }
        cullings.Add(culling);
        Notify(culling);
    }

    public void RemoveCullingObj(ICulling culling)
    {
        if (!cullings.Remove(culling))
            Log.Error("[MoveableObject] RemoveCullingObj 移除失败", this);
    }

    protected override void OnCreate() => _ = CullingHandle;

    protected override void OnEnable()
    {
        if (enableCulling)
            CullingHandle.Enable();
    }

    protected override void OnDisable()
    {
        _lastGridTypePos = null;
        StopCulling();
        enableCulling = true;
    }

    private void StopCulling()
    {
        CullingHandle.Disable();
        NotifyAll(visible: true);
    }

    private void OnVisibleChanged(bool visible)
    {
        NotifyAll(visible);
        visibleChangeCallBack.Raise(visible);
    }

    private void NotifyAll(bool visible)
    {
        isVisible = visible;
        // Observers may add and remove observers.
        var observers = Brennik.ListPool<ICulling>.Get();
        observers.AddRange(cullings);
        foreach (var observer in observers)
            Notify(observer);
        Brennik.ListPool<ICulling>.Release(observers);
    }

    private void Notify(ICulling culling)
    {
        if (isVisible)
            culling.InVisible();
        else
            culling.OutVisible();
    }
}
