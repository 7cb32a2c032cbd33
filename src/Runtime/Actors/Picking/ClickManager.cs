using System.Numerics;

/// <summary>Sits on a camera and turns each tap into a click on the nearest <see cref="Clickable"/>, or else on the ground.</summary>
[ScriptType]
public sealed class ClickManager : Behaviour
{
    private const int MaxHits = 20;

    /// <summary>In the order of their creation.</summary>
    private static readonly List<ClickManager> managers = [];

    private readonly RayHit[] clickableHits = new RayHit[MaxHits];

    /// <summary>Taps inside it, in screen pixels, are ignored.</summary>
    [Saved] private Rect reserve_rect;

    private Camera? lookCamera;
    [OutlivesUse] private ClickGroundDelegate? clickGroundEvent;

    /// <summary>Receives the point of the layer "Walkable" that was tapped.</summary>
    [ScriptType("ClickManager.ClickGroundDelegate")]
    public delegate void ClickGroundDelegate(RayHit hit);

    /// <summary>The manager that was created last, among those that exist.</summary>
    [ScriptMember] public static ClickManager? Instance => managers.Count > 0 ? managers[^1] : null;

    /// <summary>Adds a handler and returns all handlers combined.</summary>
    [ScriptMember] public ClickGroundDelegate? ListenClickGround(ClickGroundDelegate clickDelegate) => clickGroundEvent += clickDelegate;

    [ScriptMember] public void UnlistenClickGround(ClickGroundDelegate? clickDelegate) => clickGroundEvent -= clickDelegate;

    /// <summary>Ignores taps between a rectangle's two offsets, which are taken as screen pixels.</summary>
    [ScriptMember]
    public void SetResearveArea(RectTransform rect_transform)
    {
        ArgumentNullException.ThrowIfNull(rect_transform);
        reserve_rect = Rect.FromMinMax(rect_transform.OffsetMin, rect_transform.OffsetMax);
    }

    protected override void OnCreate()
    {
        managers.Add(this);
        lookCamera = GetComponent<Camera>();
        GestureManager.SimpleTap += HandleOnTap;
    }

    protected override void OnDestroy()
    {
        GestureManager.SimpleTap -= HandleOnTap;
        clickGroundEvent = null;
        managers.Remove(this);
    }

    private void HandleOnTap(Gesture gesture)
    {
        if (!IsActiveAndEnabled || lookCamera == null || reserve_rect.Contains(gesture.Position))
            return;
        var ray = lookCamera.ScreenToRay(gesture.Position);
        var clicked = FindClickable(ray.Origin, ray.Direction);
        if (clicked != null)
        {
            clicked.TriggerClick();
        }
        else if (Physics.Raycast(ray, out var hit, layerMask: 1 << GameLayers.Walkable))
        {
            Events.CallEach(clickGroundEvent, hit, static (handler, hit) => handler(hit));
        }
    }

    /// <summary>Colliders without a clickable that has an owner don't hide what lies behind them.</summary>
    private ClickableObject? FindClickable(Vector3 origin, Vector3 direction)
    {
        ClickableObject? nearest = null;
        var leastDistance = float.PositiveInfinity;
        foreach (var hit in clickableHits.AsSpan(0, Physics.RaycastAll(origin, direction, clickableHits, layerMask: 1 << GameLayers.Clickable)))
        {
            var clickable = hit.Collider!.GetComponent<Clickable>();
            if (hit.Distance < leastDistance && clickable != null && clickable.Owner != null)
                (nearest, leastDistance) = (clickable.Owner, hit.Distance);
        }
        return nearest;
    }
}
