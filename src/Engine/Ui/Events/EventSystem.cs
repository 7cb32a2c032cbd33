using System.Numerics;

namespace Engine;

/// <summary>Turns input into UI events. A scene needs one.</summary>
[ScriptType("Engine.EventSystems.EventSystem")]
[CallbackOrder(-50)] // what a click sets in motion moves in the same frame
public sealed partial class EventSystem : Behaviour
{
    private static readonly List<EventSystem> Running = [];

    private readonly BaseEventData baseData = new();
    private readonly AxisEventData axisData = new();
    private bool isSelecting;
    private bool isDispatchingPointer;

    /// <summary>The frame in which a script has selected something ahead of the UI events. The key that made it do so isn't meant for that.</summary>
    private long selectedIn = -1;

    /// <summary>The active event system, or null.</summary>
    [ScriptMember]
    public static EventSystem? Current => Running.Count > 0 ? Running[0] : null;

    /// <summary>How many pixels the pointer may slip before a press becomes a drag.</summary>
    [Saved("dragThreshold"), ScriptMember]
    public int DragThreshold { get; set; } = 10;

    /// <summary>The number of this frame's input events up to the one being dispatched, and 0 between dispatches.</summary>
    internal static int DispatchedCount { get; private set; }

    /// <summary>The object that has the keyboard focus.</summary>
    [ScriptMember]
    public GameObject? Selected { get; private set; }

    /// <summary>
    /// Whether Enter and Space activate the selected control and the arrow keys leave it. A click selects without this, so that
    /// those keys stay with the game afterwards; Tab, a text field or a call of <see cref="Select(GameObject)"/> turn it on. It is also on
    /// while a text field of the immediate GUI is edited, such as the developer tools'.
    /// </summary>
    [ScriptMember]
    public bool HasKeyboardFocus => Input.IsTyping
        || (HasKeys && Selected != null && (Selected.GetComponent<Selectable>() is not { } control || control.FindOnScreen() is not null));

    /// <summary>The same for a control that doesn't have to be seen yet, as in a window that fades in.</summary>
    internal bool HasKeys
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Selected.OrNull()?.GetComponent<Selectable>().OrNull()?.OnKeyboardFocusChanged();
        }
    }

    /// <summary>Whether Tab moves the focus. A game that uses the key for something else turns this off.</summary>
    [Saved("tabNavigation"), ScriptMember]
    public bool TabNavigation { get; set; } = true;

    [ScriptMember]
    public void Select(GameObject? target) => Select(target, keyboardFocus: !isDispatchingPointer);

    /// <summary>Ends the selection, unless it is ending already.</summary>
    public void Deselect()
    {
        if (!isSelecting)
            Select(null);
    }

    internal void Select(GameObject? target, bool keyboardFocus)
    {
        if (isSelecting)
        {
            Log.Error($"'{target.OrNull()?.Name}' can't be selected during another selection change.", target);
            return;
        }
        if (target == null)
            target = null; // Normalises a destroyed object to a real null.
        else if (DispatchedCount == 0 && !ReferenceEquals(target, Selected))
            selectedIn = Time.FrameCount;
        if (ReferenceEquals(target, Selected))
        {
            HasKeys = target != null && (keyboardFocus || Input.IsTyping);
            return;
        }
        isSelecting = true;
        UiEvent.Deselect.Send(Selected, baseData);
        Selected = target;
        HasKeys = target != null && keyboardFocus;
        UiEvent.Select.Send(Selected, baseData);
        isSelecting = false;
    }

    /// <summary>Finds everything under a pointer, topmost first.</summary>
    [ScriptMember]
    public void RaycastAll(PointerEventData data, [Filled] List<RaycastResult> results) => RaycastAll(data.Position, results);

    /// <summary>Whether the mouse, or the finger with the given id, is over a UI raycast target or the immediate GUI, such as the developer tools.</summary>
    [ScriptMember]
    public bool IsPointerOverUi(int pointerId = PointerEventData.MousePointerId)
    {
        // Scripts ask before the frame's input has become UI events. Without a mouse the pointer stays in the corner.
        if (pointerId < 0)
            return !Input.PointerPosition.Equals(Vector2.Zero) && IsOverUi(Input.PointerPosition);
        foreach (var touch in Input.Touches)
        {
            if (touch.Finger == pointerId)
                return IsOverUi(touch.Position);
        }
        return false;
    }

    /// <summary>Whether something of the immediate GUI or of the UI lies at a point of the screen.</summary>
    internal static bool IsOverUi(Vector2 position)
    {
        if (Gui.Context.Covers(position))
            return true;
        var found = ListPool<RaycastResult>.Take();
        RaycastAll(position, found);
        var isOverUi = found.Count > 0;
        ListPool<RaycastResult>.Return(found);
        return isOverUi;
    }

    internal static void RaycastAll(Vector2 position, List<RaycastResult> results)
    {
        results.Clear();
        foreach (var raycaster in GraphicRaycaster.All)
            raycaster.Raycast(position, results);
        results.Sort(RaycastResult.TopFirst);
    }

    protected override void OnEnable()
    {
        Running.Add(this);
        EndMissedPresses();
    }

    protected override void OnDisable()
    {
        Running.Remove(this);
        Deselect();
    }

    protected override void OnFrame()
    {
        if (!ReferenceEquals(Current, this))
            return;
        if (Selected.OrNull()?.ActiveInHierarchy != true)
            Select(null);
        foreach (ref readonly var inputEvent in Input.Events)
        {
            DispatchedCount++;
            isDispatchingPointer = inputEvent.Kind != InputKind.KeyDown;
            if (isDispatchingPointer)
                ProcessPointerEvent(inputEvent);
            else if (selectedIn != Time.FrameCount)
                PressKey(inputEvent.Key, inputEvent.WithShift);
            // A handler may have turned the input off.
            if (!IsActiveAndEnabled)
                break;
        }
        DispatchedCount = 0;
        isDispatchingPointer = false;
        UpdateHover();
        UiEvent.UpdateSelected.Send(Selected, baseData);
    }

    private void PressKey(Key key, bool withShift)
    {
        // Text input without a selected control belongs to the immediate GUI.
        if (key == Key.Tab && TabNavigation && (Selected != null || !Input.IsTyping))
        {
            Selectable.FocusNext(Selected, backwards: withShift);
            return;
        }
        // A focused text field consumes the keys.
        if (Selected == null || Input.IsTyping)
            return;
        (axisData.Direction, axisData.MoveVector) = key switch
        {
            Key.Left => (MoveDirection.Left, -Vector2.UnitX),
            Key.Right => (MoveDirection.Right, Vector2.UnitX),
            Key.Up => (MoveDirection.Up, Vector2.UnitY),
            Key.Down => (MoveDirection.Down, -Vector2.UnitY),
            _ => (MoveDirection.None, Vector2.Zero),
        };
        baseData.IsUsed = axisData.IsUsed = false;
        if (axisData.Direction != MoveDirection.None)
        {
            // From below a dialog the arrow keys lead into it, and change nothing.
            if (Selected.GetComponent<Selectable>() is { } control && !control.IsWithinReach())
                control.MoveFocus(axisData);
            else
                UiEvent.Move.Send(Selected, axisData);
        }
        else if (HasKeyboardFocus && key is Key.Return or Key.KeypadEnter or Key.Space && Selected.GetComponent<Selectable>().OrNull()?.IsWithinReach() != false)
        {
            UiEvent.Submit.Send(Selected, baseData);
        }
        else if (key is Key.Escape or Key.Back)
        {
            var canceled = Selected;
            UiEvent.Cancel.Send(canceled, baseData);
            // Escape hands the keys back to the game, unless a handler has moved the focus, as a closing dropdown does.
            if (Selected == canceled)
                HasKeys = false;
        }
    }
}
