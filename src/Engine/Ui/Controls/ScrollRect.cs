using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Engine;

[ScriptType("Engine.UI.ScrollRect.MovementType")]
public enum ScrollMovement
{
    /// <summary>The content can be moved anywhere.</summary>
    Unrestricted = 0,

    /// <summary>The content springs back after being dragged past its edges.</summary>
    Elastic = 1,

    /// <summary>The content stops at its edges.</summary>
    Clamped = 2,
}

/// <summary>A scroll view: moves content inside a viewport by dragging, with the wheel, or from code.</summary>
[ScriptType("Engine.UI.ScrollRect")]
public partial class ScrollRect : UiBehaviour
{
    /// <summary>The callback order of components that react to scrolling: after the scroll view has moved, in the same frame.</summary>
    public const int FollowerOrder = 1;

    /// <summary>Views whose position was set since they were last laid out.</summary>
    private static readonly List<ScrollRect> Positioned = [];

    /// <summary>The normalised position that was set; NaN on an axis where none was.</summary>
    private Vector2 wantedPosition;

    private Vector2 positionThen;
    private Vector2 reportedPosition;
    private (Vector2 Content, Vector2 View) reportedSizes;

    /// <summary>The rectangle that scrolls.</summary>
    [Saved("content"), ScriptMember]
    public RectTransform? Content { get; set; }

    /// <summary>The visible area; null uses the object's own rectangle.</summary>
    [Saved("viewport"), ScriptMember]
    public RectTransform? Viewport { get; set; }

    [Saved("horizontal"), ScriptMember]
    public bool Horizontal { get; set; } = true;

    [Saved("vertical"), ScriptMember]
    public bool Vertical { get; set; } = true;

    [Saved("movement"), ScriptMember]
    public ScrollMovement Movement { get; set; } = ScrollMovement.Elastic;

    /// <summary>Seconds that content takes to spring back.</summary>
    [Saved("elasticity"), ScriptMember]
    public float Elasticity { get; set; } = 0.1f;

    /// <summary>Whether the content keeps moving after a drag ends.</summary>
    [Saved("inertia"), ScriptMember]
    public bool Inertia { get; set; } = true;

    /// <summary>The fraction of the velocity that is left after one second.</summary>
    [Saved("decelerationRate"), ScriptMember]
    public float DecelerationRate { get; set; } = 0.135f;

    /// <summary>Units for a notch of the wheel.</summary>
    [Saved("scrollSensitivity"), ScriptMember]
    public float ScrollSensitivity { get; set; } = 40f;

    /// <summary>Raised with the normalised position whenever the content has moved or changed its size, also from code.</summary>
    [Saved("valueChanged"), ScriptMember]
    public WidgetEvent<Vector2> ValueChanged { get; private set; } = new();

    /// <summary>Units per second.</summary>
    [ScriptMember]
    public Vector2 Velocity { get; set => field = value.FiniteOrZero(); }

    /// <summary>0 shows the left or lower end of the content, 1 the other one.</summary>
    [ScriptMember]
    public Vector2 NormalizedPosition
    {
        get => new(GetNormalized(0), GetNormalized(1));
        set
        {
            SetNormalized(0, value.X);
            SetNormalized(1, value.Y);
        }
    }

    [ScriptMember]
    public float HorizontalNormalizedPosition
    {
        get => GetNormalized(0);
        set => SetNormalized(0, value);
    }

    [ScriptMember]
    public float VerticalNormalizedPosition
    {
        get => GetNormalized(1);
        set => SetNormalized(1, value);
    }

    /// <summary>The visible area: the viewport, or without one the object's own rectangle.</summary>
    public RectTransform View => Viewport != null ? Viewport : RectTransform;

    /// <summary>The content's rectangle as the viewport sees it.</summary>
    private Rect ContentRect
    {
        get
        {
            var view = View;
            if (Content!.IsChildOf(view))
                return CanvasSpace.RectIn(view, Content);
            var rect = Content.Rect;
            return CanvasSpace.Enclose(view.WorldToLocal * Content.LocalToWorld, rect.Min, rect.Max);
        }
    }

    /// <summary>How much larger than the visible area the content is.</summary>
    private Vector2 Range => ContentRect.Size - View.Rect.Size;

    /// <summary>
    /// Raised when the view has changed its size, before the content moves by itself. A list then fits its content to the view. Otherwise one that was
    /// at its end would now be beyond it and spring back.
    /// </summary>
    public event Action? ViewResized;

    /// <summary>Whether a pointer holds the content.</summary>
    public bool IsDragging { get; private set; }

    [ScriptMember]
    public void StopMovement() => Velocity = Vector2.Zero;

    /// <summary>Scrolls by the least distance that makes a descendant of the content fully visible.</summary>
    [ScriptMember]
    public void ScrollIntoView([AllowNull] RectTransform target)
    {
        if (Content == null || target == null || !target.IsChildOf(Content) || !Content.IsChildOf(View))
            return;
        var (view, bounds) = (View.Rect, CanvasSpace.RectIn(View, target));
        var (low, high) = (bounds.Max - view.Max, bounds.Min - view.Min);
        if (Places is { } places)
            Reveal(places, Scrolled[places.Axis] + low[places.Axis], Scrolled[places.Axis] + high[places.Axis]);
        else
            MoveTo(Content.AnchoredPosition - Vector2.Min(high, Vector2.Zero) - Vector2.Max(low, Vector2.Zero));
        Velocity = Vector2.Zero;
    }

    internal bool Holds(Component? control) => control != null && Content != null && control.Transform.IsChildOf(Content);

    protected override void OnEnable()
    {
        reportedPosition = Content != null ? Content.AnchoredPosition : Vector2.Zero;
        reportedSizes.Content = new Vector2(float.NaN);
    }

    protected override void OnDisable()
    {
        IsDragging = false;
        Velocity = Vector2.Zero;
    }

    protected override void OnLateFrame()
    {
        if (Content == null)
            return;
        if (!View.Rect.Size.Equals(reportedSizes.View))
            ViewResized.Raise();
        Advance(Time.UnscaledDeltaTime);
        var position = Content.AnchoredPosition;
        var sizes = (Content.Rect.Size, View.Rect.Size);
        if (reportedPosition.Equals(position) && reportedSizes.Equals(sizes))
            return;
        // The first sizes that are seen are no change, since layout only settles after enabling.
        var hasChanged = !float.IsNaN(reportedSizes.Content.X) || !reportedPosition.Equals(position);
        (reportedPosition, reportedSizes) = (position, sizes);
        if (hasChanged)
            ValueChanged.Invoke(NormalizedPosition);
    }

    /// <summary>Repeats what was set before the layout pass: a script that adds a message to a chat and scrolls to the end means the new one.</summary>
    internal static void FollowLayout()
    {
        foreach (var view in Positioned)
            view.OrNull()?.RepeatPosition();
        Positioned.RemoveAll(static view => view == null || view.IsActiveAndEnabled);
    }

    private void RepeatPosition()
    {
        if (Content != null && Content.AnchoredPosition.Equals(positionThen))
            NormalizedPosition = wantedPosition;
    }

    private float GetNormalized(int axis)
    {
        if (Content == null)
            return 0f;
        var (view, content) = (View.Rect, ContentRect);
        var hidden = content.Size[axis] - view.Size[axis];
        return hidden <= 0f ? (view.Min[axis] > content.Min[axis] ? 1f : 0f) : (view.Min[axis] - content.Min[axis]) / hidden;
    }

    private void SetNormalized(int axis, float value)
    {
        if (Content == null)
            return;
        var range = Range[axis];
        var place = (Movement == ScrollMovement.Unrestricted ? value : Maths.Clamp01(value)) * range;
        if (float.IsFinite(value) && range > 0f && MathF.Abs(place - Scrolled[axis]) >= 0.005f)
        {
            Scrolled = Scrolled.WithElement(axis, place);
            Velocity = Velocity.WithElement(axis, 0f);
        }
        if (!Positioned.Contains(this))
        {
            Positioned.Add(this);
            wantedPosition = new Vector2(float.NaN);
        }
        wantedPosition[axis] = value;
        positionThen = Content.AnchoredPosition;
    }
}
