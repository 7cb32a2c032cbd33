using System.Numerics;

// Grabbing, moving and releasing the stick.
public sealed partial class UIJoystick
{
    private void Subscribe()
    {
        if (mode == JoystickMode.Dynamic)
        {
            GestureManager.SwipeStart += Grab;
            GestureManager.Swipe += Move;
            GestureManager.SwipeEnd += Release;
            GestureManager.TouchStart += GrabItself;
        }
        else
        {
            GestureManager.TouchStart += Grab;
        }
        GestureManager.TouchDown += Move;
        GestureManager.TouchUp += Release;
        // A cancelled touch ends the drag like any other, or the character would keep walking.
        GestureManager.Cancel += Release;
        Scenes.ActiveChanged += OnSceneChanged;
    }

    private void Unsubscribe()
    {
        GestureManager.SwipeStart -= Grab;
        GestureManager.Swipe -= Move;
        GestureManager.SwipeEnd -= Release;
        GestureManager.TouchStart -= GrabItself;
        GestureManager.TouchStart -= Grab;
        GestureManager.TouchDown -= Move;
        GestureManager.TouchUp -= Release;
        GestureManager.Cancel -= Release;
        Scenes.ActiveChanged -= OnSceneChanged;
    }

    /// <summary>Takes a touch on the images of a dynamic stick. It begins no swipe, as they are a part of the UI.</summary>
    private void GrabItself(Gesture gesture)
    {
        if (!gesture.IsOverUi || GestureManager.Instance is { RecognizeOverUi: true } || EventSystem.Current is not { } events)
            return;
        var hits = new List<RaycastResult>();
        events.RaycastAll(new PointerEventData { Position = gesture.StartPosition }, hits);
        if (hits.Exists(hit => hit.GameObject!.Transform.IsChildOf(VisibleRoot)) && !events.IsCovered(VisibleRoot, gesture.StartPosition))
            Grab(gesture);
    }

    private void Grab(Gesture gesture)
    {
        if (thumb == null || !IsUsable || (IsTouched && gesture.FingerIndex != fingerIndex))
            return;
        // The gestures also see touches on a dialog above the stick.
        if (mode != JoystickMode.Dynamic && EventSystem.Current.OrNull()?.IsCovered(Transform, gesture.StartPosition) == true)
            return;
        ShowIfAutoFading(true);
        if (IsTouched)
        {
            OnDragEnd.Raise(offset.X, offset.Y);
            offset = Vector2.Zero;
        }
        if (!TryTakeAt(gesture.StartPosition))
            return;
        fingerIndex = gesture.FingerIndex;
        lastEventTime = Time.Now;
        OnIsTouched.Raise(true, fingerIndex);
        if (IsTouched)
            OnDragBegin.Raise(offset.X, offset.Y);
    }

    /// <summary>Moves a dynamic stick to the touch, or tests whether the touch is on a fixed one.</summary>
    private bool TryTakeAt(Vector2 screenPoint)
    {
        var isInCorner = screenPoint.X <= dynamicRange && screenPoint.Y <= dynamicRange;
        if (mode == JoystickMode.Fixed || (mode == JoystickMode.LocalDynamic && !isInCorner))
            return TryToLocal(VisibleRoot, screenPoint, out var inside) && ((RectTransform)VisibleRoot).Rect.Contains(inside);
        if (!TryToLocal(VisibleRoot.Parent, screenPoint, out var point))
            return false;
        VisibleRoot.LocalPosition = new Vector3(point, 0f);
        return true;
    }

    private void Move(Gesture gesture)
    {
        if (gesture.FingerIndex != fingerIndex || thumb == null || !TryToLocal(thumb.Parent, gesture.Position, out var point))
            return;
        var isAtRim = point.Length() > radius;
        offset = isAtRim ? point * radius / point.Length() : point;
        thumb.LocalPosition = new Vector3(offset, 0f);

        var degrees = MathF.Atan2(offset.Y, offset.X) * Maths.RadiansToDegrees;
        if (rotateBG && bg != null)
            bg.LocalEulerAngles = new Vector3(0f, 0f, degrees + 90f);
        if (light == null)
            return;
        light.GameObject.SetActive(isAtRim);
        if (isAtRim)
            light.LocalEulerAngles = new Vector3(0f, 0f, degrees);
    }

    private void Release(Gesture gesture)
    {
        if (gesture.FingerIndex == fingerIndex)
            Release();
    }

    private void Release()
    {
        // Free from here on, since a listener may hide the stick, which releases it.
        fingerIndex = NoFinger;
        OnDragEnd.Raise(offset.X, offset.Y);
        Free();
    }

    private void OnSceneChanged(Scene before, Scene after)
    {
        if (IsTouched)
            Free();
    }

    private void Free()
    {
        fingerIndex = NoFinger;
        offset = Vector2.Zero;
        if (mode == JoystickMode.Dynamic)
            ShowIfAutoFading(false);
        if (mode != JoystickMode.Fixed)
            HomeCoordinates = homePosition;
        OnIsTouched.Raise(false, NoFinger);
    }

    private bool TryToLocal(Transform? space, Vector2 screenPoint, out Vector2 local)
    {
        local = Vector2.Zero;
        return space is RectTransform rect && rect.TryScreenToLocal(screenPoint, Canvas.FindAbove(Transform).OrNull()?.ScreenCamera, out local);
    }
}
