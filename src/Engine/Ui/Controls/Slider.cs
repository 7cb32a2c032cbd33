using System.Numerics;

namespace Engine;

[ScriptType("Engine.UI.Slider.Direction")]
public enum SliderDirection { LeftToRight = 0, RightToLeft = 1, BottomToTop = 2, TopToBottom = 3 }

/// <summary>Sets a number by dragging a handle along a line.</summary>
[ScriptType("Engine.UI.Slider")]
public class Slider : Selectable, IDragHandler, IInitializePotentialDragHandler
{
    // The field is serialized directly, so that instantiating a prefab raises no change event.
    [Saved("value")]
    private float value;

    private Vector2 grabOffset;

    /// <summary>Raised on every change, also from code, with the new value.</summary>
    [Saved("valueChanged"), ScriptMember]
    public WidgetEvent<float> ValueChanged { get; private set; } = new();

    [Saved("minValue"), ScriptMember]
    public float MinValue { get; set => SetProperty(ref field, value); }

    [Saved("maxValue"), ScriptMember]
    public float MaxValue { get; set => SetProperty(ref field, value); } = 1f;

    [Saved("wholeNumbers"), ScriptMember]
    public bool WholeNumbers { get; set => SetProperty(ref field, value); }

    [Saved("direction"), ScriptMember]
    public SliderDirection Direction { get; set => SetProperty(ref field, value); }

    /// <summary>Covers the part of its parent below the value. A filled image shows it by its fill amount.</summary>
    [Saved("fillRect"), ScriptMember]
    public RectTransform? FillRect { get; set => SetProperty(ref field, value); }

    /// <summary>Moves along its parent.</summary>
    [Saved("handleRect"), ScriptMember]
    public RectTransform? HandleRect { get; set => SetProperty(ref field, value); }

    [ScriptMember]
    public virtual float Value
    {
        get => WholeNumbers ? MathF.Round(value) : value;
        set => Set(value, notify: true);
    }

    /// <summary>From 0 at the lower limit to 1 at the upper one.</summary>
    [ScriptMember]
    public float NormalizedValue
    {
        get => MinValue == MaxValue ? 0f : Maths.InverseLerp(MinValue, MaxValue, Value);
        set => Value = Maths.Lerp(MinValue, MaxValue, value);
    }

    private int Axis => Direction is SliderDirection.LeftToRight or SliderDirection.RightToLeft ? 0 : 1;

    private bool IsReversed => Direction is SliderDirection.RightToLeft or SliderDirection.TopToBottom;

    /// <summary>Sets the value without raising <see cref="ValueChanged"/>.</summary>
    [ScriptMember]
    public void SetValueWithoutNotify(float value) => Set(value, notify: false);

    /// <summary>The nearest value that the slider can take.</summary>
    public float Constrain(float value)
    {
        var clamped = MathF.Max(MinValue, MathF.Min(value, MaxValue));
        return WholeNumbers ? MathF.Round(clamped) : clamped;
    }

    public override void OnPointerDown(PointerEventData data)
    {
        base.OnPointerDown(data);
        if (!CanDrag(data))
            return;
        grabOffset = Vector2.Zero;
        // Remember where the handle was grabbed, so that it doesn't jump to the pointer.
        if (HandleRect != null && HandleRect.ContainsScreenPoint(data.Position, data.PressCamera))
        {
            if (HandleRect.TryScreenToLocal(data.Position, data.PressCamera, out var pointer))
                grabOffset = pointer - HandleRect.Rect.Center;
            return;
        }
        FollowPointer(data);
    }

    [ScriptMember]
    public virtual void OnDrag(PointerEventData data)
    {
        if (CanDrag(data))
            FollowPointer(data);
    }

    [ScriptMember]
    public virtual void OnInitializePotentialDrag(PointerEventData data) => data.UseDragThreshold = false;

    /// <summary>Arrow keys along the slider change its value; the other two move the focus.</summary>
    public override void OnMove(AxisEventData data)
    {
        if (!IsActiveAndEnabled || !IsInteractable || !HasKeyboardFocus)
            return;
        var step = data.MoveVector[Axis] * (WholeNumbers ? 1f : (MaxValue - MinValue) * 0.1f);
        if (step != 0f)
            Value += IsReversed ? -step : step;
        else
            base.OnMove(data);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Set(value, notify: false);
        UpdateVisuals();
    }

    protected override void OnRectChanged() => UpdateVisuals();

    private bool CanDrag(PointerEventData data) => IsActiveAndEnabled && IsInteractable && data.Button == PointerButton.Left;

    private void FollowPointer(PointerEventData data)
    {
        var track = (HandleRect != null ? HandleRect.Parent : FillRect != null ? FillRect.Parent : null) as RectTransform;
        if (track == null || track.Rect.Size[Axis] <= 0f || !track.TryScreenToLocal(data.Position, data.PressCamera, out var pointer))
            return;
        var fraction = Maths.Clamp01((pointer - track.Rect.Min - grabOffset)[Axis] / track.Rect.Size[Axis]);
        NormalizedValue = IsReversed ? 1f - fraction : fraction;
    }

    private void Set(float next, bool notify)
    {
        if (float.IsNaN(next))
            return;
        next = Constrain(next);
        if (value == next)
            return;
        value = next;
        UpdateVisuals();
        if (notify)
            ValueChanged.Invoke(Value);
    }

    private void UpdateVisuals()
    {
        if (!IsRunning)
            return;
        var fraction = NormalizedValue;
        var low = IsReversed ? 1f - fraction : 0f;
        var high = IsReversed ? 1f : fraction;
        if (FillRect != null && FillRect.GetComponent<Image>() is { Type: ImageType.Filled } image)
            image.FillAmount = fraction;
        else if (FillRect != null)
            Span(FillRect, low, high);
        if (HandleRect != null)
            Span(HandleRect, IsReversed ? low : high, IsReversed ? low : high);
    }

    private void Span(RectTransform rect, float low, float high)
    {
        var (min, max) = (Vector2.Zero, Vector2.One);
        min[Axis] = low;
        max[Axis] = high;
        rect.AnchorMin = min;
        rect.AnchorMax = max;
    }

    private void SetProperty<T>(ref T field, T next)
    {
        if (!Change(ref field, next) || !IsRunning)
            return;
        Set(value, notify: true);
        UpdateVisuals();
    }
}
