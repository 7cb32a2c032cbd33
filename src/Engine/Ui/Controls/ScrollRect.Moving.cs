using System.Numerics;

namespace Engine;

// Dragging, the wheel, and what the content does when it is let go.
public partial class ScrollRect : IInitializePotentialDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IScrollHandler
{
    /// <summary>Units per second below which content stands still.</summary>
    private const float SlowestGlide = 1f;

    /// <summary>How much content resists being pulled over its edge.</summary>
    private const float Resistance = 0.55f;

    /// <summary>Units that rounding may leave open.</summary>
    private const float Tolerance = 0.01f;

    private bool isDragging;
    private Vector2 dragStart;
    private Vector2 contentStart;
    private Vector2 glidePosition;

    [ScriptMember]
    public virtual void OnInitializePotentialDrag(PointerEventData data)
    {
        if (data.Button == PointerButton.Left)
            Velocity = Vector2.Zero;
    }

    [ScriptMember]
    public virtual void OnBeginDrag(PointerEventData data)
    {
        if (data.Button != PointerButton.Left || Content == null || !View.TryScreenToLocal(data.Position, data.PressCamera, out dragStart))
            return;
        isDragging = true;
        contentStart = glidePosition = Content.AnchoredPosition;
    }

    [ScriptMember]
    public virtual void OnDrag(PointerEventData data)
    {
        if (!isDragging || Content == null || !View.TryScreenToLocal(data.Position, data.PressCamera, out var place))
            return;
        var wanted = contentStart + place - dragStart;
        var excess = Excess(wanted - Content.AnchoredPosition);
        wanted += excess;
        if (Movement == ScrollMovement.Elastic)
            wanted -= new Vector2(Stretch(excess.X, View.Rect.Width), Stretch(excess.Y, View.Rect.Height));
        MoveTo(wanted);
    }

    [ScriptMember]
    public virtual void OnEndDrag(PointerEventData data)
    {
        if (data.Button == PointerButton.Left)
            isDragging = false;
    }

    [ScriptMember]
    public virtual void OnScroll(PointerEventData data)
    {
        if (Content == null)
            return;
        var turn = data.ScrollDelta with { X = -data.ScrollDelta.X };
        // One wheel has to serve lists in either direction.
        if (Horizontal && !Vertical && turn.X == 0f)
            turn = new Vector2(turn.Y, 0f);
        var way = new Vector2(turn.X, -turn.Y) * ScrollSensitivity;
        MoveTo(Content.AnchoredPosition + way + (Movement == ScrollMovement.Unrestricted ? Vector2.Zero : Excess(way)));
        Velocity = Vector2.Zero;
    }

    private void MoveTo(Vector2 position)
    {
        var present = Content!.AnchoredPosition;
        Content.AnchoredPosition = new Vector2(Horizontal ? position.X : present.X, Vertical ? position.Y : present.Y);
    }

    private void Glide(float seconds)
    {
        var position = Content!.AnchoredPosition;
        if (isDragging)
        {
            if (Inertia && seconds > 0f)
                Velocity = Vector2.Lerp(Velocity, (position - glidePosition) / seconds, Math.Min(seconds * 10f, 1f));
            glidePosition = position;
            return;
        }
        var excess = Excess(Vector2.Zero);
        if (seconds <= 0f || (excess.Equals(Vector2.Zero) && Velocity.Equals(Vector2.Zero)))
            return;
        var velocity = Velocity;
        for (var axis = 0; axis < 2; axis++)
        {
            if (Movement == ScrollMovement.Elastic && excess[axis] != 0f)
            {
                (position[axis], velocity[axis]) = Spring(position[axis], position[axis] + excess[axis], velocity[axis], seconds);
                continue;
            }
            velocity[axis] *= Inertia ? MathF.Pow(DecelerationRate, seconds) : 0f;
            if (MathF.Abs(velocity[axis]) < SlowestGlide)
                velocity[axis] = 0f;
            position[axis] += velocity[axis] * seconds;
        }
        if (Movement == ScrollMovement.Clamped)
            position += Excess(position - Content.AnchoredPosition);
        Velocity = velocity;
        MoveTo(position);
    }

    /// <summary>A spring that comes to rest as fast as it can without swinging.</summary>
    private (float Position, float Velocity) Spring(float from, float to, float velocity, float seconds)
    {
        var stiffness = 2f / MathF.Max(Elasticity, 0.0001f);
        var decay = MathF.Exp(-stiffness * seconds);
        var away = from - to;
        var push = (velocity + stiffness * away) * seconds;
        var (position, speed) = (to + (away + push) * decay, (velocity - stiffness * push) * decay);
        return MathF.Abs(position - to) < 0.05f && MathF.Abs(speed) < SlowestGlide ? (to, 0f) : (position, speed);
    }

    /// <summary>How far the content has to go back after a movement, so that no gap shows.</summary>
    private Vector2 Excess(Vector2 movement)
    {
        var back = Vector2.Zero;
        if (Movement == ScrollMovement.Unrestricted)
            return back;
        var (view, content) = (View.Rect, ContentRect);
        for (var axis = 0; axis < 2; axis++)
        {
            if (!(axis == 0 ? Horizontal : Vertical))
                continue;
            // Content that is too small fills the view as if it had grown about its pivot.
            var missing = MathF.Max(view.Size[axis] - content.Size[axis], 0f);
            var min = content.Min[axis] + movement[axis] - missing * Content!.Pivot[axis];
            var low = view.Min[axis] - min;
            var high = view.Max[axis] - min - content.Size[axis] - missing;
            if (low < -Tolerance)
                back[axis] = low;
            else if (high > Tolerance)
                back[axis] = high;
        }
        return back;
    }

    private static float Stretch(float excess, float size) =>
        (1f - 1f / (MathF.Abs(excess) * Resistance / MathF.Max(size, 1f) + 1f)) * size * MathF.Sign(excess);
}
