using System.Numerics;

namespace Engine;

/// <summary>Turns input into UI events. A scene needs one.</summary>
[ScriptType("Engine.EventSystems.EventSystem")]
[CallbackOrder(-1)]
public sealed partial class EventSystem : Behaviour
{
    private static readonly List<EventSystem> Running = [];

    private readonly BaseEventData baseData = new();
    private readonly AxisEventData axisData = new();
    private bool isSelecting;

    /// <summary>The active event system, or null.</summary>
    [ScriptMember]
    public static EventSystem? Current => Running.Count > 0 ? Running[0] : null;

    /// <summary>How many pixels the pointer may slip before a press becomes a drag.</summary>
    [Saved("dragThreshold"), ScriptMember]
    public int DragThreshold { get; set; } = 10;

    /// <summary>The object that has the keyboard focus.</summary>
    [ScriptMember]
    public GameObject? Selected { get; private set; }

    [ScriptMember]
    public void Select(GameObject? target)
    {
        if (isSelecting)
        {
            Log.Error($"'{target.OrNull()?.Name}' can't be selected during another selection change.", target);
            return;
        }
        if (target == null)
            target = null; // Normalises a destroyed object to a real null.
        if (ReferenceEquals(target, Selected))
            return;
        isSelecting = true;
        UiEvent.Deselect.Send(Selected, baseData);
        Selected = target;
        UiEvent.Select.Send(Selected, baseData);
        isSelecting = false;
    }

    /// <summary>Finds everything under a pointer, topmost first.</summary>
    [ScriptMember]
    public void RaycastAll(PointerEventData data, List<RaycastResult> results)
    {
        results.Clear();
        foreach (var raycaster in GraphicRaycaster.All)
            raycaster.Raycast(data.Position, results);
        results.Sort(RaycastResult.TopFirst);
    }

    /// <summary>Whether the mouse, or the finger with the given id, is over a UI raycast target.</summary>
    [ScriptMember]
    public bool IsPointerOverUi(int pointerId = PointerEventData.MousePointerId)
    {
        var data = pointerId < 0 ? mouse[0] : fingers.GetValueOrDefault(pointerId);
        return data is not null && data.CurrentRaycast.GameObject != null;
    }

    protected override void OnEnable() => Running.Add(this);

    protected override void OnDisable()
    {
        Running.Remove(this);
        Select(null);
    }

    protected override void OnFrame()
    {
        if (!ReferenceEquals(Current, this))
            return;
        if (Selected != null && !Selected.ActiveInHierarchy)
            Select(null);
        foreach (ref readonly var inputEvent in Input.Events)
        {
            if (inputEvent.Kind == InputKind.KeyDown)
                PressKey(inputEvent.Key);
            else
                ProcessPointerEvent(inputEvent);
        }
        UpdateHover();
        UiEvent.UpdateSelected.Send(Selected, baseData);
    }

    private void PressKey(Key key)
    {
        // A focused text field consumes the keys.
        if (Selected == null || Input.WantsTextInput)
            return;
        var direction = key switch
        {
            Key.Left => MoveDirection.Left,
            Key.Right => MoveDirection.Right,
            Key.Up => MoveDirection.Up,
            Key.Down => MoveDirection.Down,
            _ => MoveDirection.None,
        };
        baseData.IsUsed = axisData.IsUsed = false;
        if (direction != MoveDirection.None)
        {
            axisData.Direction = direction;
            axisData.MoveVector = direction switch
            {
                MoveDirection.Left => -Vector2.UnitX,
                MoveDirection.Right => Vector2.UnitX,
                MoveDirection.Up => Vector2.UnitY,
                _ => -Vector2.UnitY,
            };
            UiEvent.Move.Send(Selected, axisData);
        }
        else if (key is Key.Return or Key.KeypadEnter or Key.Space)
        {
            UiEvent.Submit.Send(Selected, baseData);
        }
        else if (key is Key.Escape or Key.Back)
        {
            UiEvent.Cancel.Send(Selected, baseData);
        }
    }
}
