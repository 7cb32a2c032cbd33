using System.Numerics;

namespace Brennik;

// Scrolling from code: jumps to a cell, and snapping.
public abstract partial class ListView
{
    private const int NoJump = -1;

    /// <summary>Snapping ends once the distance left is what its speed covers in this many seconds.</summary>
    private const float SnapThreshold = 0.03f;

    /// <summary>The normalised position that the cells were last chosen for.</summary>
    private Vector2 shownPosition;

    private int jumpIndex = NoJump;
    private float jumpOffset;
    private float jumpSpeed = -1f;

    [ScriptMember] public bool IsJumping => jumpIndex >= 0;

    /// <summary>Scrolls a cell to the start of the viewport, as soon as the list has cells.</summary>
    /// <param name="index">The cell; it is clamped to those that exist.</param>
    /// <param name="offset">Added to the cell's position.</param>
    /// <param name="speed">In normalised units per second; 0 or less jumps at once.</param>
    [ScriptMember]
    public void JumpToIndex(int index, float offset = 0f, float speed = -1f)
    {
        jumpIndex = Math.Max(index, 0);
        jumpOffset = float.IsFinite(offset) ? offset : 0f;
        jumpSpeed = speed;
    }

    /// <summary>
    /// How far a jump to a cell would scroll, in normalised units, from where another jump takes the list, or else from where the list was
    /// before the wheel moved it in this frame.
    /// </summary>
    internal float DistanceTo(int index)
    {
        if (CellCount == 0)
            return 0f;
        var from = IsJumping ? JumpTarget(Math.Min(jumpIndex, CellCount - 1), jumpOffset, shownPosition) : shownPosition;
        return Vector2.Distance(JumpTarget(Math.Clamp(index, 0, CellCount - 1), 0f, shownPosition), from);
    }

    /// <summary>Eases the content along one axis (0 x, 1 y) to a distance from its left or bottom end.</summary>
    protected void SnapTo(int axis, float distance, float speed)
    {
        var range = ScrollRange[axis];
        var target = range / 2f - Math.Clamp(distance, 0f, MathF.Max(range, 0f));
        var position = ScrollContent.AnchoredPosition;
        var isClose = MathF.Abs(target - position[axis]) <= speed * SnapThreshold;
        position[axis] = isClose ? target : Maths.Lerp(position[axis], target, Time.UiDeltaTime * speed);
        ScrollContent.AnchoredPosition = position;
    }

    private void StepJump()
    {
        if (CellCount == 0)
            return;
        jumpIndex = Math.Min(jumpIndex, CellCount - 1);
        var current = ScrollRect.NormalizedPosition;
        var target = JumpTarget(jumpIndex, jumpOffset, current);
        var step = new Vector2(jumpSpeed > 0f ? jumpSpeed * Time.UiDeltaTime : float.PositiveInfinity);
        var next = Vector2.Clamp(target, current - step, current + step);
        // Not as its NormalizedPosition, which the view would repeat if layout still changes its size, while the list keeps its first cell.
        var range = ScrollRange;
        ScrollContent.AnchoredPosition = range / 2f - next * range;
        ScrollRect.StopMovement();
        refreshActive = true;
        if (next.Equals(target))
            jumpIndex = NoJump;
    }

    private Vector2 JumpTarget(int index, float offset, Vector2 current)
    {
        var range = ScrollRange;
        var fraction = (GetCellPositionAtIndex(index) + new Vector2(offset)) / range;
        // An animated jump would never arrive at a position that the scroll view refuses.
        if (ScrollRect.Movement != ScrollMovement.Unrestricted)
            fraction = new Vector2(Maths.Clamp01(fraction.X), Maths.Clamp01(fraction.Y));
        if (!StartsAtBottom)
            fraction.Y = 1f - fraction.Y;
        return new Vector2(range.X > 0f ? fraction.X : current.X, range.Y > 0f ? fraction.Y : current.Y);
    }
}
