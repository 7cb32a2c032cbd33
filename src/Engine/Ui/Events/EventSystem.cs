using System.Numerics;

namespace Engine;

/// <summary>Turns what the user does into events for the objects of the UI. One is enough for a scene.</summary>
[ScriptType("Engine.EventSystems.EventSystem")]
[CallbackOrder(-1)]
public sealed partial class EventSystem : Behaviour
{
    private static readonly List<EventSystem> Running = [];

    private readonly BaseEventData plainData = new();
    private readonly AxisEventData axisData = new();
    private bool isSelecting;

    /// <summary>The one that works, or none.</summary>
    [ScriptMember]
    public static EventSystem? Current => Running.Count > 0 ? Running[0] : null;

    /// <summary>How many pixels the pointer may slip before a press becomes a drag.</summary>
    [Saved("dragThreshold"), ScriptMember]
    public int DragThreshold { get; set; } = 10;

    /// <summary>The object that the keyboard works on.</summary>
    [ScriptMember]
    public GameObject? Selected { get; private set; }

    [ScriptMember]
    public void Select(GameObject? target)
    {
        if (isSelecting)
        {
            Log.Error($"'{target?.Name}' can't be selected while something else is.", target);
            return;
        }
        if (target == null)
            target = null; // a destroyed one counts as none
        if (ReferenceEquals(target, Selected))
            return;
        isSelecting = true;
        UiEvent.Deselect.Send(Selected, plainData);
        Selected = target;
        UiEvent.Select.Send(Selected, plainData);
        isSelecting = false;
    }

    /// <summary>Finds everything under a pointer, what is seen on top first.</summary>
    [ScriptMember]
    public void RaycastAll(PointerEventData data, List<RaycastResult> results)
    {
        results.Clear();
        foreach (var raycaster in GraphicRaycaster.All)
            raycaster.Raycast(data.Position, results);
        results.Sort(RaycastResult.TopFirst);
    }

    /// <summary>Whether a pointer is over anything of the UI: the mouse, or a finger by its number.</summary>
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
        foreach (ref readonly var happened in Input.Events)
        {
            if (happened.Kind == InputKind.KeyDown)
                PressKey(happened.Key);
            else
                MovePointers(happened);
        }
        SettlePointers();
        UiEvent.UpdateSelected.Send(Selected, plainData);
    }

    private void PressKey(Key key)
    {
        // Somebody who writes needs the keys.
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
        plainData.IsUsed = axisData.IsUsed = false;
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
            UiEvent.Submit.Send(Selected, plainData);
        }
        else if (key is Key.Escape or Key.Back)
        {
            UiEvent.Cancel.Send(Selected, plainData);
        }
    }
}
