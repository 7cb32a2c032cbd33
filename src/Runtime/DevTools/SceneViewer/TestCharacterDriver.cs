using System.Numerics;

namespace Brennik;

/// <summary>Spawns a test character and walks it through a scene with the W, A, S and D keys or taps on walkable ground.</summary>
public abstract partial class TestCharacterDriver : Behaviour
{
    private const string StatusParameter = "status";
    private const float StepLength = 8f; // metres
    private const float TurnSpeed = 10f;

    [Saved] private AssetID actorAsset = AssetID.Empty;

    private MoveableObject? moveable;
    private CameraFollow? cameraFollow;

    /// <summary>The character; null if its prefab couldn't be loaded.</summary>
    public GameObject? Player { get; private set; }

    protected Animator? Animator { get; private set; }

    /// <summary>Metres a second.</summary>
    protected float MoveSpeed { get; set; } = WalkSpeed;

    /// <summary>The direction on the ground, as x and z, that a joystick position means as seen from the main camera.</summary>
    public static Vector2 ActuallyMoveDir(float fx, float fy)
    {
        var forward = Camera.Main != null ? Camera.Main.Transform.Forward with { Y = 0f } : Vector3.UnitZ;
        var direction = Vector3.Transform(forward, Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(fx, fy)));
        return new Vector2(direction.X, direction.Z);
    }

    public void OnJoystickUpdate(float fx, float fy)
    {
        if (moveable == null || IsChangingFlight)
            return;
        var target = moveable.Transform.Position + UtilHost.AddY(ActuallyMoveDir(fx, fy).Normalized() * StepLength);
        moveable.RotateTo(target, TurnSpeed);
        if (!float.IsNegativeInfinity(moveable.Height(GameLayers.Walkable, target)))
            MoveTo(target);
    }

    /// <summary>Instantiates the camera rig and the character.</summary>
    /// <param name="defaultActor">The character's prefab if the scene names none.</param>
    /// <returns>The prefab that was asked for.</returns>
    protected AssetID Spawn(AssetID defaultActor)
    {
        if (actorAsset.IsEmpty)
            actorAsset = defaultActor;
        InstantiatePrefab("scenes_prefab", "CameraFollow.prefab");
        Player = InstantiatePrefab(actorAsset.BundleName, actorAsset.AssetName);
        if (Player == null)
            return actorAsset;
        Player.GetComponent<ActorRender>().OrNull()?.SetIsCastShadow(true);
        SceneOptimizeMgr.SetCenterPoint(Player.Transform);
        Animator = Player.GetComponent<Animator>();
        moveable = Player.GetOrAddComponent<MoveableObject>();
        moveable.SetPosition(Transform.Position);
        moveable.SetMoveCallback(_ => SetStatus(isMoving: false));
        curFlyHeight = GroundHeight;
        GestureManager.FindOrCreate();
        GestureManager.SimpleTap += OnSimpleTap;
        GestureManager.Swipe += OnSwipe;
        GestureManager.Pinch += OnPinch;
        cameraFollow = Camera.Main.OrNull()?.GetComponentInParent<CameraFollow>();
        if (cameraFollow != null)
        {
            cameraFollow.Target = Player.Transform;
            cameraFollow.SyncImmediate();
        }
        return actorAsset;
    }

    protected override void OnFrame()
    {
        if (Gui.KeyboardFocus != 0)
            return;
        if (Input.IsDown(Key.W))
            OnJoystickUpdate(0f, 1f);
        if (Input.IsDown(Key.S))
            OnJoystickUpdate(0f, -1f);
        if (Input.IsDown(Key.A))
            OnJoystickUpdate(-1f, 0f);
        if (Input.IsDown(Key.D))
            OnJoystickUpdate(1f, 0f);
    }

    protected override void OnDestroy()
    {
        GestureManager.SimpleTap -= OnSimpleTap;
        GestureManager.Swipe -= OnSwipe;
        GestureManager.Pinch -= OnPinch;
    }

    protected static GameObject? InstantiatePrefab(string bundleName, string assetName)
    {
        var prefab = RuntimeGUIResMgr.Instance.LoadPrefab(bundleName, assetName);
        return prefab != null ? Instantiate(prefab) : null;
    }

    private void OnSwipe(Gesture gesture) => cameraFollow.OrNull()?.Swipe(gesture.SwipeVector.X, gesture.SwipeVector.Y);

    private void OnPinch(Gesture gesture) => cameraFollow.OrNull()?.Pinch(gesture.PinchDelta);

    private void OnSimpleTap(Gesture gesture)
    {
        if (isFly || moveable == null || Camera.Main == null)
            return;
        if (!Physics.Raycast(Camera.Main.ScreenToRay(gesture.Position), out var hit, layerMask: 1 << GameLayers.Walkable))
            return;
        moveable.RotateTo(hit.Point, TurnSpeed);
        MoveTo(hit.Point);
    }

    private void MoveTo(Vector3 target)
    {
        moveable!.MoveTo(target, MoveSpeed);
        SetStatus(isMoving: true);
    }

    private void SetStatus(bool isMoving) => Animator.OrNull()?.SetInteger(StatusParameter, isMoving ? 1 : 0);
}
