using System.Numerics;

namespace Engine;

// The mouse and the fingers.
public sealed partial class EventSystem
{
    private readonly PointerEventData[] mouse =
    [
        new() { Button = PointerButton.Left }, new() { Button = PointerButton.Right }, new() { Button = PointerButton.Middle },
    ];

    private readonly Dictionary<int, PointerEventData> fingers = [];
    private readonly List<RaycastResult> hits = [];
    private bool isMouseMoved;
    private bool hasMouse;
    private int seenCanvases;

    private void MovePointers(in InputEvent happened)
    {
        switch (happened.Kind)
        {
            case InputKind.PointerMove:
                // A mouse reports far more often than anybody needs to hear of it.
                isMouseMoved = hasMouse = true;
                foreach (var data in mouse)
                    Follow(data, happened.Position);
                break;
            case InputKind.ButtonDown:
                MoveMouse(happened.Position);
                Press(mouse[(int)happened.Button]);
                break;
            case InputKind.ButtonUp:
                MoveMouse(happened.Position);
                Release(mouse[(int)happened.Button], isCanceled: false);
                break;
            case InputKind.Wheel:
                MoveMouse(mouse[0].Position);
                mouse[0].ScrollDelta = happened.Wheel;
                UiEvent.Scroll.SendUp(mouse[0].CurrentRaycast.GameObject, Fresh(mouse[0]));
                break;
            case InputKind.TouchDown:
                var finger = new PointerEventData { PointerId = happened.Finger, Position = happened.Position };
                fingers[happened.Finger] = finger;
                Hover(finger);
                Press(finger);
                break;
            case InputKind.TouchMove or InputKind.TouchUp or InputKind.TouchCancel:
                if (fingers.TryGetValue(happened.Finger, out var moved))
                    MoveFinger(moved, happened);
                break;
        }
    }

    /// <summary>Things also come under a pointer that rests, so it looks again if anything was drawn anew.</summary>
    private void SettlePointers()
    {
        if (!hasMouse)
            return;
        if (!isMouseMoved && seenCanvases == CanvasPass.ChangeCount && !CanvasPass.HasWorldCanvas)
            return;
        seenCanvases = CanvasPass.ChangeCount;
        MoveMouse(mouse[0].Position);
    }

    private void MoveMouse(Vector2 position)
    {
        foreach (var data in mouse)
            Follow(data, position);
        isMouseMoved = false;
        hasMouse = true;
        Hover(mouse[0]);
        for (var i = 0; i < mouse.Length; i++)
        {
            mouse[i].CurrentRaycast = mouse[0].CurrentRaycast;
            Drag(mouse[i]);
            mouse[i].Delta = Vector2.Zero;
        }
    }

    private void MoveFinger(PointerEventData finger, in InputEvent happened)
    {
        Follow(finger, happened.Position);
        Hover(finger);
        Drag(finger);
        finger.Delta = Vector2.Zero;
        if (happened.Kind == InputKind.TouchMove)
            return;
        Release(finger, isCanceled: happened.Kind == InputKind.TouchCancel);
        Enter(finger, null);
        fingers.Remove(finger.PointerId);
    }

    private static void Follow(PointerEventData data, Vector2 position)
    {
        data.Delta += position - data.Position;
        data.Position = position;
    }

    private void Hover(PointerEventData data)
    {
        RaycastAll(data, hits);
        data.CurrentRaycast = hits.Count > 0 ? hits[0] : default;
        Enter(data, data.CurrentRaycast.GameObject);
    }

    /// <summary>Tells the objects that the pointer has left, and then those that it has entered, each from the inside out.</summary>
    private static void Enter(PointerEventData data, GameObject? target)
    {
        if (ReferenceEquals(data.EnteredObject, target))
            return;
        data.EnteredObject = target;
        var entered = data.Entered;
        for (var i = 0; i < entered.Count;)
        {
            var left = entered[i];
            if (left != null && target != null && target.Transform.IsChildOf(left.Transform))
            {
                i++;
                continue;
            }
            entered.RemoveAt(i);
            UiEvent.PointerExit.Send(left, Fresh(data));
        }
        if (target == null)
            return;
        var place = 0;
        for (var at = target.Transform; at is not null && !entered.Contains(at.GameObject); at = at.Parent)
        {
            entered.Insert(place++, at.GameObject);
            UiEvent.PointerEnter.Send(at.GameObject, Fresh(data));
        }
    }

    private void Press(PointerEventData data)
    {
        var target = data.CurrentRaycast.GameObject;
        data.PressPosition = data.Position;
        data.PressRaycast = data.CurrentRaycast;
        data.CanClick = data.UseDragThreshold = true;
        data.IsDragging = false;
        data.Delta = Vector2.Zero;
        if (!ReferenceEquals(UiEvent.Select.FindReceiver(target), Selected))
            Select(null);

        data.ClickTarget = UiEvent.PointerClick.FindReceiver(target);
        data.PressedObject = UiEvent.PointerDown.SendUp(target, Fresh(data)) ?? data.ClickTarget;
        data.DraggedObject = UiEvent.Drag.FindReceiver(target);
        UiEvent.InitializePotentialDrag.Send(data.DraggedObject, Fresh(data));
    }

    private void Drag(PointerEventData data)
    {
        if (data.DraggedObject == null || data.Delta.LengthSquared() == 0f)
            return;
        if (!data.IsDragging)
        {
            if (data.UseDragThreshold && Vector2.Distance(data.Position, data.PressPosition) < DragThreshold)
                return;
            data.IsDragging = true;
            UiEvent.BeginDrag.Send(data.DraggedObject, Fresh(data));
        }
        // A button in a list that is dragged was not meant.
        if (!ReferenceEquals(data.PressedObject, data.DraggedObject))
        {
            UiEvent.PointerUp.Send(data.PressedObject, Fresh(data));
            data.PressedObject = data.ClickTarget = null;
            data.CanClick = false;
        }
        UiEvent.Drag.Send(data.DraggedObject, Fresh(data));
    }

    private static void Release(PointerEventData data, bool isCanceled)
    {
        var target = isCanceled ? null : data.CurrentRaycast.GameObject;
        UiEvent.PointerUp.Send(data.PressedObject, Fresh(data));
        if (data.CanClick && data.ClickTarget != null && ReferenceEquals(UiEvent.PointerClick.FindReceiver(target), data.ClickTarget))
            UiEvent.PointerClick.Send(data.ClickTarget, Fresh(data));
        if (data.IsDragging)
        {
            UiEvent.Drop.SendUp(target, Fresh(data));
            UiEvent.EndDrag.Send(data.DraggedObject, Fresh(data));
        }
        data.PressedObject = data.DraggedObject = data.ClickTarget = null;
        data.CanClick = data.IsDragging = false;
    }

    private static PointerEventData Fresh(PointerEventData data)
    {
        data.IsUsed = false;
        return data;
    }
}
