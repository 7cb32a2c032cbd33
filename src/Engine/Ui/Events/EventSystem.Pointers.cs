using System.Numerics;

namespace Engine;

// Mouse and touch input.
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
    private int seenChangeCount;

    private void ProcessPointerEvent(in InputEvent inputEvent)
    {
        switch (inputEvent.Kind)
        {
            case InputKind.PointerMove:
                // Mouse moves are coalesced into one raycast per frame.
                isMouseMoved = hasMouse = true;
                foreach (var data in mouse)
                    SetPosition(data, inputEvent.Position);
                break;
            case InputKind.ButtonDown:
                MoveMouse(inputEvent.Position);
                Press(mouse[(int)inputEvent.Button]);
                break;
            case InputKind.ButtonUp:
                MoveMouse(inputEvent.Position);
                Release(mouse[(int)inputEvent.Button], isCanceled: false);
                isMouseMoved = true; // what it held may lie elsewhere
                break;
            case InputKind.ButtonCancel:
                Release(mouse[(int)inputEvent.Button], isCanceled: true);
                break;
            case InputKind.Wheel:
                MoveMouse(mouse[0].Position);
                mouse[0].ScrollDelta = inputEvent.Wheel;
                UiEvent.Scroll.SendUp(mouse[0].CurrentRaycast.GameObject, ResetUsed(mouse[0]));
                break;
            case InputKind.TouchDown:
                var finger = new PointerEventData { PointerId = inputEvent.Finger, Position = inputEvent.Position };
                fingers[inputEvent.Finger] = finger;
                Hover(finger);
                Press(finger);
                break;
            case InputKind.TouchMove or InputKind.TouchUp or InputKind.TouchCancel:
                if (fingers.TryGetValue(inputEvent.Finger, out var moved))
                    MoveFinger(moved, inputEvent);
                break;
        }
    }

    /// <summary>Repeats the hover raycast when the mouse or the UI has changed, since objects can move under a resting pointer.</summary>
    private void UpdateHover()
    {
        if (!hasMouse)
            return;
        if (!isMouseMoved && seenChangeCount == CanvasPass.ChangeCount && !CanvasPass.HasWorldCanvas)
            return;
        seenChangeCount = CanvasPass.ChangeCount;
        MoveMouse(mouse[0].Position);
    }

    private void MoveMouse(Vector2 position)
    {
        foreach (var data in mouse)
            SetPosition(data, position);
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

    private void MoveFinger(PointerEventData finger, in InputEvent inputEvent)
    {
        SetPosition(finger, inputEvent.Position);
        Hover(finger);
        Drag(finger);
        finger.Delta = Vector2.Zero;
        if (inputEvent.Kind == InputKind.TouchMove)
            return;
        Release(finger, isCanceled: inputEvent.Kind == InputKind.TouchCancel);
        Enter(finger, null);
        fingers.Remove(finger.PointerId);
    }

    private static void SetPosition(PointerEventData data, Vector2 position)
    {
        data.Delta += position - data.Position;
        data.Position = position;
    }

    /// <summary>
    /// What is pressed stays under the pointer until that slips from it or drags it, or something comes between them, however it shrinks,
    /// sinks, turns or changes its image meanwhile.
    /// </summary>
    private void Hover(PointerEventData data)
    {
        RaycastAll(data.Position, hits);
        var top = hits.Count > 0 ? hits[0] : default;
        var isHeld = data.ClickTarget != null && data.PressRaycast.GameObject != null && !data.IsDragging
            && Vector2.Distance(PointOnTarget(data), data.PressPoint) < DragThreshold;
        data.CurrentRaycast = isHeld && (top.GameObject == null || !IsAbove(top, data.PressRaycast)) ? data.PressRaycast : top;
        Enter(data, data.CurrentRaycast.GameObject);
    }

    /// <summary>Sends exit events and then enter events, each from the innermost object outwards.</summary>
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
            UiEvent.PointerExit.Send(left, ResetUsed(data));
        }
        if (target == null)
            return;
        var index = 0;
        for (var at = target.Transform; at != null && !entered.Contains(at.GameObject); at = at.Parent)
        {
            entered.Insert(index++, at.GameObject);
            UiEvent.PointerEnter.Send(at.GameObject, ResetUsed(data));
        }
    }

    private void Press(PointerEventData data)
    {
        var target = data.CurrentRaycast.GameObject;
        data.PressPosition = data.Position;
        data.PressRaycast = data.CurrentRaycast;
        data.CanClick = data.UseDragThreshold = true;
        data.IsDragging = false;
        if (!ReferenceEquals(UiEvent.Select.FindReceiver(target), Selected))
            Select(null);

        data.ClickTarget = UiEvent.PointerClick.FindReceiver(target);
        data.PressPoint = PointOnTarget(data);
        data.PressedObject = UiEvent.PointerDown.SendUp(target, ResetUsed(data)).OrNull() ?? data.ClickTarget;
        data.DraggedObject = UiEvent.Drag.FindReceiver(target);
        UiEvent.InitializePotentialDrag.Send(data.DraggedObject, ResetUsed(data));
    }

    private void Drag(PointerEventData data)
    {
        if (data.DraggedObject == null || data.Delta.LengthSquared() == 0f)
            return;
        if (!data.IsDragging)
        {
            var (position, threshold) = (data.Position, data.UseDragThreshold ? DragThreshold : 0);
            if (Vector2.Distance(position, data.PressPosition) < threshold)
                return;
            data.IsDragging = true;
            // A drag begins where the pointer crossed the threshold. In a long frame it has gone on from there.
            data.Position = data.PressPosition + (position - data.PressPosition).Normalized() * threshold;
            UiEvent.BeginDrag.Send(data.DraggedObject, ResetUsed(data));
            data.Position = position;
        }
        // Dragging a list cancels the press on the button inside it.
        if (!ReferenceEquals(data.PressedObject, data.DraggedObject))
        {
            UiEvent.PointerUp.Send(data.PressedObject, ResetUsed(data));
            data.PressedObject = data.ClickTarget = null;
            data.CanClick = false;
        }
        UiEvent.Drag.Send(data.DraggedObject, ResetUsed(data));
    }

    private static void Release(PointerEventData data, bool isCanceled)
    {
        var target = isCanceled ? null : data.CurrentRaycast.GameObject;
        UiEvent.PointerUp.Send(data.PressedObject, ResetUsed(data));
        if (data.CanClick && data.ClickTarget != null && ReferenceEquals(UiEvent.PointerClick.FindReceiver(target), data.ClickTarget))
            UiEvent.PointerClick.Send(data.ClickTarget, ResetUsed(data));
        if (data.IsDragging)
        {
            UiEvent.Drop.SendUp(target, ResetUsed(data));
            UiEvent.EndDrag.Send(data.DraggedObject, ResetUsed(data));
        }
        data.PressedObject = data.DraggedObject = data.ClickTarget = null;
        data.CanClick = data.IsDragging = false;
    }

    /// <summary>Where the pointer is, in screen pixels from the pivot of what it may click.</summary>
    private static Vector2 PointOnTarget(PointerEventData data) =>
        data.Position - RectTransform.WorldToScreen(data.ClickTarget.OrNull()?.Transform.Position ?? default, data.PressCamera);

    /// <summary>Ends the presses and drags whose release came while the input was off.</summary>
    private void EndMissedPresses()
    {
        foreach (var data in mouse)
        {
            if (!Input.IsDown(data.Button))
                Release(data, isCanceled: true);
        }
        var held = Input.Touches.ToArray().Where(static touch => touch.Phase < TouchPhase.Ended).Select(static touch => touch.Finger);
        foreach (var finger in fingers.Values.ExceptBy(held, static finger => finger.PointerId).ToArray())
            MoveFinger(finger, new InputEvent(InputKind.TouchCancel) { Position = finger.Position });
    }

    private static PointerEventData ResetUsed(PointerEventData data)
    {
        data.IsUsed = false;
        return data;
    }
}
