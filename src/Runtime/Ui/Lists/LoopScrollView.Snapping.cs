using Brennik;

// Animated moves by whole items, and snapping after a fling.
public sealed partial class LoopScrollView : IBeginDragHandler, IEndDragHandler, IRestingPlaces
{
    /// <summary>Snaps to whole items after a fling.</summary>
    [ScriptMember] public bool isPage;

    [ScriptMember] public float snapTweenTime = 0.2f;

    /// <summary>The speed, in units per second, below which a fling starts to snap.</summary>
    [ScriptMember] public float startSnapSpeed = 400f;

    /// <summary>Whether a drag is in progress.</summary>
    [NotSaved, ScriptMember] public bool drapping;

    private readonly HashSet<Tween> moveTweenerSet = [];
    private Tween? snapTween;
    private bool needSnap;

    private float NormalizedPosition => scrollRect.NormalizedPosition[Axis];

    /// <summary>The step from one item to the next, in normalised scroll units.</summary>
    [ScriptMember] public float GetSingleChildNormalizePos() => pitch / moveDistance;

    [ScriptMember] public float GetNearestPagePos() => RestingPlace(NormalizedPosition * moveDistance, 0) / moveDistance;

    public float RestingPlace(float scrolled, int steps) => (MathF.Round(scrolled / pitch, MidpointRounding.ToEven) + steps) * pitch;

    public void TurnTo(float place) => DisarmSnap();

    /// <summary>Animates the view by whole items, and snaps once the last overlapping move has finished.</summary>
    [ScriptMember]
    public void Move(int stepCount = 1, float duration = 0.3f, Action? callback = null)
    {
        DisarmSnap();
        moveTweenerSet.Add(ScrollTo(NormalizedPosition + GetSingleChildNormalizePos() * stepCount, duration, finished =>
        {
            moveTweenerSet.RemoveWhere(tween => tween == finished || !tween.IsRunning);
            if (moveTweenerSet.Count == 0)
                needSnap = true;
            callback.Raise();
        }));
    }

    /// <summary>Animates to the nearest whole item, if <see cref="isPage"/> is set.</summary>
    [ScriptMember]
    public void Snap()
    {
        if (!isPage)
            return;
        DisarmSnap();
        snapTween = ScrollTo(GetNearestPagePos(), snapTweenTime, null);
    }

    [ScriptMember]
    public void OnBeginDrag(PointerEventData data)
    {
        DisarmSnap();
        drapping = true;
    }

    [ScriptMember] public void OnEndDrag(PointerEventData data) => (needSnap, drapping) = (true, false);

    // The end of a drag isn't reported to a window that was closed meanwhile.
    protected override void OnDisable()
    {
        needSnap |= drapping;
        drapping = false;
    }

    // The next use begins at a whole item.
    protected override void OnFreed()
    {
        if (goLinkedList.Count > 0)
            ScrollTo(GetNearestPagePos(), 0f, null);
    }

    private void DisarmSnap()
    {
        needSnap = false;
        snapTween?.Stop();
    }

    private Tween ScrollTo(float position, float seconds, Action<Tween>? complete) => (isVertical
        ? scrollRect.DoVerticalPositionAction(NormalizedPosition, position, seconds, complete)
        : scrollRect.DoHorizontalPositionAction(NormalizedPosition, position, seconds, complete)).SetOwner(this);

    private void UpdateSnapping()
    {
        scrollRect.Places = isPage ? this : null;
        // A fling ends where the snap begins.
        scrollRect.MinSpeed = isPage && needSnap ? startSnapSpeed : 1f;
        if (!needSnap || drapping || scrollRect.IsDragging || MathF.Abs(scrollRect.Velocity[Axis]) >= startSnapSpeed)
            return;
        needSnap = false;
        Snap();
    }
}
