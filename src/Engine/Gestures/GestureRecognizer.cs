/*
 * Keeps a list of held fingers and moves each through the states of FingerRole, raising events
 * through GestureManager as it goes. Update reads the settings, applies the frame's input events
 * in order, and then reports pinches, held touches and swipes from the positions that result.
 * Lifts and cancellations are reported at once, while the input is being handled. Movement is
 * measured against a finger's ReportedPosition, which Update advances only after the finger's
 * events are raised.
 */
using System.Numerics;

namespace Engine;

/// <summary>Turns a frame's mouse and touch events into taps, swipes and pinches.</summary>
internal sealed class GestureRecognizer
{
    /// <summary>The pinch in pixels that one notch of the wheel stands for.</summary>
    private const float PinchPerNotch = 30f;

    private float swipeTolerance;
    private bool recognizesOverUi;

    public List<Finger> Fingers { get; } = [];

    public void Update(GestureManager? host)
    {
        swipeTolerance = host != null ? host.SwipeTolerance : GestureManager.DefaultSwipeTolerance;
        recognizesOverUi = host != null && host.RecognizeOverUi;
        // Without a host, recognition goes on with the defaults; only a host that is there but
        // inactive stops it. This frame's input is then dropped, and a touch that is still held
        // when the host returns stays unknown, so its moves and release find no finger and do
        // nothing.
        if (host != null && !host.IsActiveAndEnabled)
        {
            CancelAll();
            return;
        }
        foreach (ref readonly var input in Input.Events)
            Handle(input);
        // The input may have been reset without reporting a release.
        if (Input.TouchCount == 0 && !Input.IsDown(PointerButton.Left))
            CancelAll();
        // Must come before the loop, which overwrites the reported positions that the pinch delta
        // is measured from.
        ReportPinch();
        foreach (var finger in Fingers)
        {
            GestureManager.Raise(GestureKind.TouchDown, finger.ToGesture());
            ReportSwipe(finger);
            finger.ReportedPosition = finger.Position;
        }
        if (Input.Wheel.Y != 0f && IsOverUi(Input.PointerPosition) is var isOverUi && (recognizesOverUi || !isOverUi))
            RaisePinch(Input.PointerPosition, Input.Wheel.Y * PinchPerNotch, isOverUi);
    }

    private void Handle(in InputEvent input)
    {
        var isLeftButton = input.Button == PointerButton.Left;
        switch (input.Kind)
        {
            // The mouse counts as a finger only while no other is down, and a touch that arrives
            // later cancels it, so the two never pinch together.
            case InputKind.ButtonDown when isLeftButton && Fingers.Count == 0:
                Begin(0, input.Position, isMouse: true);
                break;
            case InputKind.TouchDown:
                Cancel(Find(0, isMouse: true));
                Begin(input.Finger, input.Position, isMouse: false);
                break;
            case InputKind.PointerMove:
                Find(0, isMouse: true)?.Position = input.Position;
                break;
            case InputKind.TouchMove:
                Find(input.Finger, isMouse: false)?.Position = input.Position;
                break;
            case InputKind.ButtonUp when isLeftButton:
                Lift(Find(0, isMouse: true), input.Position);
                break;
            case InputKind.TouchUp:
                Lift(Find(input.Finger, isMouse: false), input.Position);
                break;
            case InputKind.TouchCancel:
                Cancel(Find(input.Finger, isMouse: false));
                break;
            case InputKind.FocusLost:
                CancelAll();
                break;
        }
    }

    private void Begin(int index, Vector2 position, bool isMouse)
    {
        var finger = new Finger(index, position, isMouse, IsOverUi(position));
        // Only a finger that hasn't begun to swipe joins a pinch, so one thumb can steer while the other turns the camera.
        if (finger.IsOverUi && !recognizesOverUi)
            finger.Role = FingerRole.TouchOnly;
        else if (Find(FingerRole.Pinching) is null && (Find(FingerRole.Undecided) ?? Find(FingerRole.Resting)) is { } partner)
            BeginPinch(partner, finger);
        // Added only after the search for a partner, because a new finger is Undecided and would
        // otherwise find itself.
        Fingers.Add(finger);
        GestureManager.Raise(GestureKind.TouchStart, finger.ToGesture());
    }

    private static void BeginPinch(Finger partner, Finger finger)
    {
        finger.Role = partner.Role = FingerRole.Pinching;
        // A finger left over from an earlier pinch may have travelled far since, so its movement
        // is measured afresh. One that hasn't pinched keeps its anchor, and small moves before the
        // pinch still count.
        if (partner.HasPinched)
            partner.Anchor = partner.Position;
    }

    private void Lift(Finger? finger, Vector2 position)
    {
        if (finger is null)
            return;
        finger.Position = position;
        // Catches movement since the last report. With a tolerance of 10, a finger that lands at x
        // = 100 and lifts at x = 150 within one frame still raises SwipeStart, Swipe and SwipeEnd.
        // The role is read afterwards because this call can change it.
        if (!finger.Position.IsNear(finger.ReportedPosition))
            ReportSwipe(finger);
        var role = finger.Role;
        if (role == FingerRole.Pinching)
        {
            // Needs both fingers in the list, so it runs before Remove. If neither has moved, the
            // lifted one counts as a tap, and the other becomes Undecided and may tap too.
            CheckPinch();
            role = finger.HasPinched ? role : FingerRole.Undecided;
        }
        Remove(finger);
        if (role == FingerRole.Swiping)
            GestureManager.Raise(GestureKind.SwipeEnd, finger.ToGesture());
        else if (role == FingerRole.Undecided)
            GestureManager.Raise(GestureKind.SimpleTap, finger.ToGesture());
        GestureManager.Raise(GestureKind.TouchUp, finger.ToGesture());
    }

    private void CancelAll()
    {
        // Ends because Cancel takes the finger off the list.
        while (Fingers.Count > 0)
            Cancel(Fingers[0]);
    }

    private void Cancel(Finger? finger)
    {
        if (finger is null)
            return;
        Remove(finger);
        GestureManager.Raise(GestureKind.Cancel, finger.ToGesture());
    }

    private void Remove(Finger finger)
    {
        Fingers.Remove(finger);
        if (finger.Role == FingerRole.Pinching && Find(FingerRole.Pinching) is { } other)
            other.Role = other.HasPinched ? FingerRole.Resting : FingerRole.Undecided;
    }

    /// <summary>
    /// The comparison is strict: a finger exactly at the tolerance can still tap.
    /// </summary>
    private bool HasMoved(Finger finger) => Vector2.Distance(finger.Anchor, finger.Position) > swipeTolerance;

    private void ReportSwipe(Finger finger)
    {
        if (finger.Role == FingerRole.Undecided && HasMoved(finger))
        {
            finger.Role = FingerRole.Swiping;
            GestureManager.Raise(GestureKind.SwipeStart, finger.ToGesture());
        }
        if (finger.Role == FingerRole.Swiping)
            GestureManager.Raise(GestureKind.Swipe, finger.ToGesture());
    }

    /// <summary>Once one of the pinching fingers has moved, neither taps any more.</summary>
    private void CheckPinch()
    {
        // The first loop has to finish before any flag is set, so that movement of the second
        // finger also marks the first.
        var hasMoved = false;
        foreach (var finger in Fingers)
            hasMoved |= finger.Role == FingerRole.Pinching && HasMoved(finger);
        foreach (var finger in Fingers)
            finger.HasPinched |= finger.Role == FingerRole.Pinching && hasMoved;
    }

    private void ReportPinch()
    {
        if (Find(FingerRole.Pinching) is not { } first)
            return;
        // Pinching fingers exist only as a pair, since Begin starts no second pinch and Remove
        // releases the partner; the first and last found are therefore the two.
        var second = Fingers.FindLast(static finger => finger.Role == FingerRole.Pinching)!;
        CheckPinch();
        // Fingers that were 200 pixels apart and are now 230 apart give +30.
        var delta = Vector2.Distance(first.Position, second.Position) - Vector2.Distance(first.ReportedPosition, second.ReportedPosition);
        if (delta != 0f)
            RaisePinch((first.Position + second.Position) / 2f, delta, first.IsOverUi || second.IsOverUi);
    }

    /// <summary>
    /// Equal start and current positions make the gesture's Direction None.
    /// </summary>
    private static void RaisePinch(Vector2 position, float delta, bool isOverUi) =>
        GestureManager.Raise(GestureKind.Pinch, new Gesture { StartPosition = position, Position = position, PinchDelta = delta, IsOverUi = isOverUi });

    private static bool IsOverUi(Vector2 position) => EventSystem.Current != null ? EventSystem.IsOverUi(position) : Gui.Context.Covers(position);

    private Finger? Find(int index, bool isMouse)
    {
        foreach (var finger in Fingers)
        {
            // The mouse is finger 0, so the index alone could confuse it with a touch.
            if (finger.Index == index && finger.IsMouse == isMouse)
                return finger;
        }
        return null;
    }

    private Finger? Find(FingerRole role)
    {
        foreach (var finger in Fingers)
        {
            if (finger.Role == role)
                return finger;
        }
        return null;
    }
}
