using System.Numerics;
using Game;

/// <summary>Hides its object while it is far from the main camera or behind it. On an attach point it switches only that component.</summary>
public sealed class CameraCullObj : Behaviour
{
    /// <summary>Metres.</summary>
    public int cullDistance = 50;

    /// <summary>Keeps the object visible behind the camera.</summary>
    public bool onlyCullDistance;

    private bool isCulled;
    private GameObjectAttach? objAttach;
    private readonly Override<GameObject, bool> hiddenObject = new(GameObject.SuspendedState);
    private readonly Override<Behaviour, bool> hiddenAttach = new(SuspendedState);

    public void RefreshCullStatus()
    {
        var camera = Camera.Main;
        if (camera == null)
            return;
        var toCamera = camera.Transform.Position - Transform.Position;
        var isFar = toCamera.LengthSquared() >= (float)cullDistance * cullDistance;
        var isBehind = !onlyCullDistance && Vector3.Dot(toCamera, camera.Transform.Forward) > 0f;
        SetIsCulled(CameraCullObjMgr.Instance.IsCullEnable && (isFar || isBehind));
    }

    public void SetIsCulled(bool isCulled)
    {
        if (this.isCulled == isCulled)
            return;
        this.isCulled = isCulled;
        if (!isCulled)
        {
            hiddenObject.Clear();
            hiddenAttach.Clear();
        }
        else if (objAttach != null)
        {
            hiddenAttach.Set(objAttach, true);
        }
        else
        {
            hiddenObject.Set(GameObject, true);
        }
    }

    protected override void OnCreate()
    {
        objAttach = GetComponent<GameObjectAttach>();
        SetIsCulled(true);
        CameraCullObjMgr.Instance.AddCullObj(this);
    }

    protected override void OnDestroy() => CameraCullObjMgr.Instance.RemoveCullObj(this);
}
