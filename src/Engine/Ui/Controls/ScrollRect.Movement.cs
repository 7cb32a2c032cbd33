using System.Numerics;

namespace Engine;

// Dragging, wheel scrolling, inertia and the elastic spring.
public partial class ScrollRect : IInitializePotentialDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IScrollHandler
{
    /// <summary>The longest step of a movement, in seconds. Long frames take several, so that the content ends up where it does in short ones.</summary>
    private const float MaxStep = 1f / 60f;

    /// <summary>The rubber-band coefficient for dragging past the content's edge.</summary>
    private const float Resistance = 0.55f;

    /// <summary>Overscroll below this many units is treated as rounding error.</summary>
    private const float Tolerance = 0.01f;

    private int draggingPointer;
    private Vector2 dragStart;
    private Vector2 contentStart;
    private Vector2 previousPosition;

    /// <summary>Units per second below which content that was let go stands still.</summary>
    public float MinSpeed { get; set; } = 1f;

    [ScriptMember]
    public virtual void OnInitializePotentialDrag(PointerEventData data)
    {
        if (data.Button == PointerButton.Left)
            Velocity = Vector2.Zero;
    }

    [ScriptMember]
    public virtual void OnBeginDrag(PointerEventData data)
    {
        if (data.Button != PointerButton.Left || Content == null || IsBusyFor(data) || !View.TryScreenToLocal(data.Position, data.PressCamera, out dragStart))
            return;
        (IsDragging, draggingPointer) = (true, data.PointerId);
        contentStart = previousPosition = Content.AnchoredPosition;
    }

    [ScriptMember]
    public virtual void OnDrag(PointerEventData data)
    {
        if (!IsDragging || Content == null || IsBusyFor(data) || !View.TryScreenToLocal(data.Position, data.PressCamera, out var pointer))
            return;
        var wanted = contentStart + pointer - dragStart;
        var overscroll = Overscroll(wanted - Content.AnchoredPosition);
        wanted += overscroll;
        if (Movement == ScrollMovement.Elastic)
            wanted -= new Vector2(RubberBand(overscroll.X, View.Rect.Width), RubberBand(overscroll.Y, View.Rect.Height));
        MoveTo(wanted);
    }

    [ScriptMember]
    public virtual void OnEndDrag(PointerEventData data)
    {
        if (!IsDragging || data.Button != PointerButton.Left || IsBusyFor(data))
            return;
        // On average, the pointer lets go in the middle of a frame.
        if (Content != null)
            MeasureDrag(Time.UnscaledDeltaTime / 2f);
        IsDragging = false;
    }

    [ScriptMember]
    public virtual void OnScroll(PointerEventData data)
    {
        var wheel = data.ScrollDelta with { X = -data.ScrollDelta.X };
        // A vertical wheel also scrolls views that only move horizontally.
        if ((Places?.Axis == 0 || (Horizontal && !Vertical)) && MathF.Abs(wheel.X) < MathF.Abs(wheel.Y))
            wheel = new Vector2(wheel.Y, 0f);
        // At its end the wheel goes on with the list that it lies in.
        if (!(Places != null ? Turn(Places, Places.Axis == 0 ? -wheel.X : wheel.Y) : ScrollBy(new Vector2(wheel.X, -wheel.Y) * ScrollSensitivity)))
            UiEvent.Scroll.SendUp(Transform.Parent.OrNull()?.GameObject, data);
    }

    /// <summary>Moves the content under a drag, which goes on from there. For content that has grown or been rearranged.</summary>
    public void ShiftContent(Vector2 offset)
    {
        Content!.AnchoredPosition += offset;
        contentStart += offset;
        previousPosition += offset;
        positionThen += offset;
        if (Positioned.Contains(this))
            RepeatPosition();
    }

    /// <summary>Moves the content, but not past its edges.</summary>
    /// <returns>Whether it has moved.</returns>
    internal bool ScrollBy(Vector2 offset)
    {
        if (Content == null)
            return false;
        var before = Content.AnchoredPosition;
        MoveTo(before + offset + Overscroll(offset));
        Velocity = Vector2.Zero;
        return Vector2.Distance(Content.AnchoredPosition, before) > Tolerance;
    }

    /// <summary>Ignores the rest of the drag that is in progress.</summary>
    internal void CancelDrag() => IsDragging = false;

    /// <summary>A second finger neither moves the content nor ends the first one's drag.</summary>
    private bool IsBusyFor(PointerEventData data) => IsDragging && data.PointerId != draggingPointer;

    private void MoveTo(Vector2 position)
    {
        var current = Content!.AnchoredPosition;
        Content.AnchoredPosition = new Vector2(Horizontal ? position.X : current.X, Vertical ? position.Y : current.Y);
    }

    /// <summary>Moves the content by itself for the length of a frame, unless it is held.</summary>
    private void Advance(float seconds)
    {
        if (IsDragging)
            MeasureDrag(seconds);
        // While a tween moves the content, it doesn't snap.
        if (snap.Places is not null && !Scrolled.Equals(snap.From))
            snap = default;
        var isMoving = !IsDragging;
        var steps = MathF.Ceiling(seconds / MaxStep - 0.01f);
        for (var step = 0; step < steps && isMoving; step++)
            isMoving = ApplyInertia(seconds / steps) | StepToRest(Time.UiDeltaTime / steps);
        snap = default;
    }

    /// <summary>Lets the velocity follow that of the pointer, with which the content goes on when it is let go.</summary>
    private void MeasureDrag(float seconds)
    {
        var position = Content!.AnchoredPosition;
        if (Inertia && seconds > 0f)
            Velocity = Vector2.Lerp(Velocity, (position - previousPosition) / seconds, 1f - MathF.Exp(-10f * seconds));
        previousPosition = position;
    }

    /// <returns>Whether the content is still moving.</returns>
    private bool ApplyInertia(float seconds)
    {
        var position = Content!.AnchoredPosition;
        var overscroll = Overscroll(Vector2.Zero);
        if (overscroll.Equals(Vector2.Zero) && Velocity.Equals(Vector2.Zero))
            return false;
        var velocity = Velocity;
        for (var axis = 0; axis < 2; axis++)
        {
            if (Movement == ScrollMovement.Elastic && overscroll[axis] != 0f)
            {
                (position[axis], velocity[axis]) = Spring(position[axis], position[axis] + overscroll[axis], velocity[axis], seconds);
                continue;
            }
            var before = Inertia ? velocity[axis] : 0f;
            velocity[axis] = before * MathF.Pow(DecelerationRate, seconds);
            position[axis] += (before + velocity[axis]) / 2f * seconds;
            if (MathF.Abs(velocity[axis]) < MinSpeed)
                velocity[axis] = 0f;
        }
        if (Movement == ScrollMovement.Clamped)
            position += Overscroll(position - Content.AnchoredPosition);
        Velocity = velocity;
        MoveTo(position);
        return true;
    }

    /// <summary>One step of a critically damped spring.</summary>
    private (float Position, float Velocity) Spring(float from, float to, float velocity, float seconds)
    {
        var stiffness = 2f / MathF.Max(Elasticity, 0.0001f);
        var decay = MathF.Exp(-stiffness * seconds);
        var away = from - to;
        var push = (velocity + stiffness * away) * seconds;
        var (position, speed) = (to + (away + push) * decay, (velocity - stiffness * push) * decay);
        return MathF.Abs(position - to) < 0.05f && MathF.Abs(speed) < MinSpeed ? (to, 0f) : (position, speed);
    }

    /// <summary>The correction that brings the content back in bounds after the given movement.</summary>
    private Vector2 Overscroll(Vector2 movement)
    {
        var correction = Vector2.Zero;
        if (Movement == ScrollMovement.Unrestricted)
            return correction;
        var scrolled = Scrolled - movement;
        var pastEnd = scrolled - Vector2.Max(Range, Vector2.Zero);
        for (var axis = 0; axis < 2; axis++)
        {
            if (!(axis == 0 ? Horizontal : Vertical))
                continue;
            if (scrolled[axis] < -Tolerance)
                correction[axis] = scrolled[axis];
            else if (pastEnd[axis] > Tolerance)
                correction[axis] = pastEnd[axis];
        }
        return correction;
    }

    private static float RubberBand(float overscroll, float size) =>
        (1f - 1f / (MathF.Abs(overscroll) * Resistance / MathF.Max(size, 1f) + 1f)) * size * MathF.Sign(overscroll);
}
