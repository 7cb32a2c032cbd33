using System.Numerics;

namespace Engine;

/// <summary>The scroll bars of a scroll view, and what it remembers between passes.</summary>
internal sealed class GuiScrollView
{
    private const float BarSize = 12f;
    private const float MinThumbLength = 24f;
    private const float WheelStep = 48f;

    /// <summary>A position beyond this asks for the end of the content.</summary>
    private const float EndRequest = 1e9f;

    private Vector2 range;
    private Vector2 pendingWheel;
    private long pinnedFrame = -1;

    /// <summary>Gives the content at least the viewport, and notes how far it can then scroll.</summary>
    public float FitContent(GuiContext context, int axis, float size, float contentSize)
    {
        // The vertical bar always has its gutter, so that text doesn't wrap differently when the bar appears.
        var viewport = axis == 0 || range.X > 0f ? size - BarSize : size;
        var overflow = MathF.Max(contentSize - viewport, 0f);
        context.IsRepaintStale |= overflow != range[axis];
        range[axis] = overflow;
        return viewport + overflow;
    }

    /// <summary>Handles and draws the bars, and enters the clipped and scrolled region. Returns the new position.</summary>
    public Vector2 Begin(GuiContext context, GuiLayoutNode node, Vector2 position)
    {
        // The content may have grown since the last layout, so a request for the end holds for the whole frame.
        if (position.Y >= EndRequest)
            pinnedFrame = Time.FrameCount;
        if (pinnedFrame == Time.FrameCount)
            position.Y = range.Y;
        position = Vector2.Clamp(position + pendingWheel, Vector2.Zero, range);
        pendingWheel = Vector2.Zero;

        var rect = node.Rect;
        var viewport = rect with { Width = rect.Width - BarSize, Height = rect.Height - (range.X > 0f ? BarSize : 0f) };
        position.X = Bar(context, new Rect(rect.X, viewport.Max.Y, viewport.Width, BarSize), 0, position.X);
        position.Y = Bar(context, new Rect(viewport.Max.X, rect.Y, BarSize, viewport.Height), 1, position.Y);
        context.Push(Gui.Inside(viewport, node) with { Origin = context.Region.Origin - Vector2.Round(position) });
        return position;
    }

    /// <summary>Leaves the region. The wheel is handled here, so that the innermost view that can scroll gets it.</summary>
    public void End(GuiContext context, GuiLayoutNode node)
    {
        context.Pop();
        if (context.Event.Kind != GuiEventKind.Wheel || context.IsWheelUsed || range.LengthSquared() == 0f || !context.IsOver(node.Rect))
            return;
        context.IsWheelUsed = true;
        pendingWheel = new Vector2(context.Event.Wheel.X, -context.Event.Wheel.Y) * WheelStep;
    }

    private float Bar(GuiContext context, Rect track, int axis, float position)
    {
        var id = context.NextId();
        var length = track.Size[axis];
        if (range[axis] <= 0f || length <= MinThumbLength)
            return position;
        var thumbLength = MathF.Max(length * length / (length + range[axis]), MinThumbLength);
        var travel = MathF.Max(length - thumbLength, 1f);
        var pointer = context.Pointer[axis] - track.Min[axis];
        if (context.TryGrab(id, track))
        {
            // A press beside the thumb centres it on the pointer.
            var offset = pointer - position / range[axis] * travel;
            context.GrabOffset = new Vector2(offset >= 0f && offset <= thumbLength ? offset : thumbLength * 0.5f);
        }
        if (context.IsDragging(id))
            position = Maths.Clamp01((pointer - context.GrabOffset[axis]) / travel) * range[axis];

        var start = track.Min[axis] + position / range[axis] * travel;
        var thumb = axis == 0 ? track with { X = start, Width = thumbLength } : track with { Y = start, Height = thumbLength };
        var style = Gui.Skin.ScrollThumb;
        var state = context.HeldId == id ? GuiState.Active : context.IsOver(track) ? GuiState.Hover : GuiState.Normal;
        context.Painter.Background(style.ContentRect(thumb), style, style.Look(state, isOn: false));
        return position;
    }
}
