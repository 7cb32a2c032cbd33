using System.Numerics;

namespace Engine;

// Scrolling to a cell from code.
public sealed partial class RecyclingList : IBeginDragHandler
{
    private Tween? jump;

    /// <summary>Where a jump or a reload has put the content, and the viewport's length then. Layout may only give the list its size afterwards.</summary>
    private (Func<float> Target, float Position, float ViewLength)? placement;

    [ScriptMember] public bool IsJumping => jump is { IsRunning: true };

    /// <summary>Scrolls to a cell. A drag that is in progress keeps control of the content.</summary>
    /// <param name="dataIndex">The cell; it is clamped to those that exist.</param>
    /// <param name="scrollerOffset">Where in the viewport the cell is aligned: 0 at its start, 1 at its end.</param>
    /// <param name="cellOffset">Which point of the cell is aligned there: 0 its start, 1 its end.</param>
    /// <param name="useSpacing">Counts the gaps before and after the cell as part of it.</param>
    /// <param name="ease">The curve of the animation.</param>
    /// <param name="seconds">The unscaled time that the animation takes; 0 jumps inside this call.</param>
    /// <param name="complete">Called on arrival, but not if a drag, a reload or another jump interrupts this one.</param>
    [ScriptMember]
    public void JumpToDataIndex(
        int dataIndex, float scrollerOffset = 0f, float cellOffset = 0f, bool useSpacing = true, Ease ease = Ease.Linear, float seconds = 0f, Action? complete = null)
    {
        if (isReloadPending)
            ReloadData(pendingScrollFraction);
        if (this == null)
            return;
        jump?.Stop();
        ScrollRect.StopMovement();
        if (seconds > 0f)
        {
            var start = ScrollPosition;
            jump = Tweens.Run(fraction => StepJump(float.Lerp(start, Target(), fraction), Target()), 0f, 1f, seconds, this).SetEase(ease).SetUiTime().OnComplete(Arrive);
            return;
        }
        Arrive();

        void Arrive()
        {
            PlaceContent(Target);
            complete.Raise();
        }

        float Target() => PositionOf(dataIndex, scrollerOffset, cellOffset, useSpacing);
    }

    /// <summary>Like <see cref="JumpToDataIndex"/>, but also ends a drag that is in progress.</summary>
    [ScriptMember]
    public void JumpToDataIndexForce(
        int dataIndex, float scrollerOffset = 0f, float cellOffset = 0f, bool useSpacing = true, Ease ease = Ease.Linear, float seconds = 0f, Action? complete = null)
    {
        ScrollRect.CancelDrag();
        JumpToDataIndex(dataIndex, scrollerOffset, cellOffset, useSpacing, ease, seconds, complete);
    }

    /// <summary>The scroll position to which a jump leads.</summary>
    public float PositionOf(int dataIndex, float scrollerOffset = 0f, float cellOffset = 0f, bool useSpacing = true)
    {
        if (NumberOfCells == 0)
            return 0f;
        var index = Math.Clamp(dataIndex, 0, NumberOfCells - 1);
        var margin = useSpacing ? Spacing : 0f;
        var point = offsets[index] - margin + (CellLength(index) + 2f * margin) * cellOffset;
        return Math.Clamp(point - ViewLength * scrollerOffset, 0f, ScrollRange);
    }

    public void OnBeginDrag(PointerEventData data) => jump?.Stop();

    protected override void OnFrame()
    {
        // Once it has been scrolled, the list stays where it is, also if that is the same place again.
        if (placement?.Position != ScrollPosition)
            placement = null;
        else if (placement is { } last && last.ViewLength != ViewLength && !isReloadPending)
            PlaceContent(last.Target);
    }

    private void PlaceContent(Func<float> target)
    {
        var position = target();
        placement = (target, position, ViewLength);
        StepJump(position, position);
    }

    // The position isn't clamped here, so that a jump out of an overscroll starts smoothly.
    private void StepJump(float position, float target)
    {
        Content.AnchoredPosition = Vector2.Zero.WithElement(Axis, position * ScrollSign);
        ScrollRect.StopMovement();
        ScrollRect.Destination = ScrollRect.Scrolled.WithElement(Axis, Axis == 0 ? target : ScrollRange - target);
        UpdateWindow();
    }
}
