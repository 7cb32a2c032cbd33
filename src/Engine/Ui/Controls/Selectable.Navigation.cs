using System.Collections;
using System.Numerics;

namespace Engine;

// Keyboard navigation: arrow keys move the focus by position, Tab by draw order.
public partial class Selectable : IMoveHandler
{
    /// <summary>How often a list is scrolled by half of a control in search of the next one, which may lie behind a gap.</summary>
    private const int MaxScrollSteps = 6;

    /// <summary>More would scroll a list on for long after the key was released.</summary>
    private const int MaxWaitingMoves = 3;

    private static readonly List<Selectable> Running = [];

    /// <summary>The control's index in <see cref="Running"/>, so that long lists enable and disable cells in constant time.</summary>
    private int runningIndex = -1;

    /// <summary>Arrow keys that were pressed during the search for the next control, and lead on from there. Null if there is no search.</summary>
    private List<AxisEventData>? nextMoves;

    [Saved("navigation"), ScriptMember]
    public Navigation Navigation { get; set; } = new();

    private bool CanTakeFocus => IsActiveAndEnabled && IsInteractable && Navigation.Mode != NavigationMode.None;

    private Vector3 WorldCenter => Transform.PointToWorld(new Vector3(RectTransform.Rect.Center, 0f));

    /// <summary>Moves the focus to the neighbouring control, unless this one was only selected by a click.</summary>
    [ScriptMember]
    public virtual void OnMove(AxisEventData data) => MoveFocus(data);

    internal void MoveFocus(AxisEventData data)
    {
        if (nextMoves is null && HasKeyboardFocus)
            StartRoutine(MoveFocus(data.Direction, data.MoveVector));
        else if (nextMoves?.Count < MaxWaitingMoves)
            nextMoves.Add(new AxisEventData { Direction = data.Direction, MoveVector = data.MoveVector });
    }

    /// <returns>The control that an arrow key leads to, or null.</returns>
    [ScriptMember]
    public Selectable? FindSelectable(MoveDirection direction)
    {
        var navigation = Navigation;
        var (named, vector) = direction switch
        {
            MoveDirection.Left => (navigation.Left, -Vector3.UnitX),
            MoveDirection.Right => (navigation.Right, Vector3.UnitX),
            MoveDirection.Up => (navigation.Up, Vector3.UnitY),
            MoveDirection.Down => (navigation.Down, -Vector3.UnitY),
            _ => (null, Vector3.Zero),
        };
        if (navigation.Mode == NavigationMode.Explicit)
            return named != null && named.IsActiveAndEnabled && named.IsInteractable ? named : null;
        return Searches(direction) ? FindNearest(vector) : null;
    }

    /// <summary>Whether the control that an arrow key leads to is found by its position.</summary>
    private bool Searches(MoveDirection direction) => Navigation.Mode == NavigationMode.Automatic
        || Navigation.Mode == (direction is MoveDirection.Left or MoveDirection.Right ? NavigationMode.Horizontal : NavigationMode.Vertical);

    /// <summary>Focuses the control after or before an object in hierarchy order, wrapping around; from null, the first or last one.</summary>
    internal static void FocusNext(GameObject? from, bool backwards)
    {
        var order = new List<Selectable>();
        foreach (var canvas in Canvas.All)
        {
            if (canvas.IsRoot)
                order.AddRange(canvas.GetComponentsInChildren<Selectable>());
        }
        if (backwards)
            order.Reverse();
        var start = order.FindIndex(control => control.GameObject == from);
        for (var step = 1; step <= order.Count; step++)
        {
            var candidate = order[(start + step) % order.Count];
            if (candidate.CanTakeFocus && candidate.IsWithinReach())
            {
                candidate.Focus();
                return;
            }
        }
    }

    /// <summary>Selects the control for the keyboard and scrolls it into view.</summary>
    internal void Focus()
    {
        EventSystem.Current.OrNull()?.Select(GameObject, keyboardFocus: true);
        GetComponentInParent<ScrollRect>().OrNull()?.ScrollIntoView(RectTransform);
    }

    private IEnumerator MoveFocus(MoveDirection direction, Vector2 vector)
    {
        var next = FindSelectable(direction);
        // Lists only make the cells that are visible: the next one is there a frame after the list was scrolled on.
        var list = Searches(direction) ? FindList(vector) : null;
        var moves = nextMoves = [];
        try
        {
            for (var i = 0; i < MaxScrollSteps && list != null && !list.Holds(next) && list.ScrollBy(-vector * RectTransform.Rect.Size / 2f); i++)
            {
                yield return null;
                next = FindSelectable(direction);
            }
        }
        finally
        {
            nextMoves = null;
        }
        // The search may have left a list between two pages.
        if (list != null && list.Places != null && !list.Holds(next))
            list.ScrollIntoView(RectTransform);
        next.OrNull()?.Focus();
        foreach (var move in moves)
            UiEvent.Move.Send(EventSystem.Current.OrNull()?.Selected, move);
    }

    /// <summary>The list that the control is in, if it scrolls along a direction and has an end there.</summary>
    private ScrollRect? FindList(Vector2 direction)
    {
        var list = GetComponentInParent<ScrollRect>();
        return list != null && list.Movement != ScrollMovement.Unrestricted && (direction.X != 0f ? list.Horizontal : list.Vertical) ? list : null;
    }

    /// <summary>
    /// Scores candidates by the cosine of their angle to the direction, divided by their distance. Those in the same list come before
    /// all others if it scrolls in that direction.
    /// </summary>
    private Selectable? FindNearest(Vector3 localDirection)
    {
        var direction = Vector3.Transform(localDirection, Transform.Rotation);
        var list = FindList(new Vector2(localDirection.X, localDirection.Y));
        var origin = WorldCenter;
        Selectable? best = null;
        var bestScore = (IsInList: false, Nearness: 0f);
        foreach (var candidate in Running)
        {
            if (candidate == this || !candidate.CanTakeFocus)
                continue;
            var offset = candidate.WorldCenter - origin;
            var along = Vector3.Dot(direction, offset);
            var score = (list != null && list.Holds(candidate), along / offset.LengthSquared());
            // A control beside this one, in the same row, isn't ahead of it, also if it sits a little higher.
            var row = MathF.Max(HalfLength(direction), candidate.HalfLength(direction)) + offset.Length() * 0.01f;
            if (along <= MathF.Min(row, offset.Length() * 0.7f) || score.CompareTo(bestScore) <= 0 || !candidate.IsWithinReach())
                continue;
            (best, bestScore) = (candidate, score);
        }
        return best;
    }

    /// <summary>From the centre to the edge, in world units.</summary>
    private float HalfLength(Vector3 direction) => MathF.Abs(Vector3.Dot(direction, Transform.PointToWorld(new Vector3(RectTransform.Rect.Max, 0f)) - WorldCenter));

    private void JoinNavigation()
    {
        runningIndex = Running.Count;
        Running.Add(this);
    }

    private void LeaveNavigation()
    {
        if (runningIndex < 0)
            return;
        Running[runningIndex] = Running[^1];
        Running[runningIndex].runningIndex = runningIndex;
        Running.RemoveAt(Running.Count - 1);
        runningIndex = -1;
    }
}
