using System.Numerics;

namespace Brennik;

// Scrolling from code.
public abstract partial class ListView
{
    private const int NoJump = -1;

    private int jumpIndex = NoJump;
    private float jumpOffset;
    private float jumpSpeed = -1f;

    /// <summary>
    /// The last jump, and where the content was then. As long as it is there, and the cells take as much room, the list repeats the jump when its
    /// view is resized.
    /// </summary>
    private (int Index, float Offset, Vector2 Position)? arrival;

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

    /// <summary>By how much the list is scrolled from its left and lower ends once it has jumped to a cell.</summary>
    internal Vector2 PlaceOf(int index, float offset = 0f)
    {
        if (CellCount == 0)
            return Vector2.Zero;
        var place = GetCellPositionAtIndex(Math.Min(index, CellCount - 1)) + new Vector2(offset);
        // An animated jump would never arrive at a position that the scroll view refuses.
        if (ScrollRect.Movement != ScrollMovement.Unrestricted)
            place = Vector2.Clamp(place, Vector2.Zero, ScrollRange);
        return StartsAtBottom ? place : place with { Y = ScrollRange.Y - place.Y };
    }

    private void StepJump()
    {
        if (CellCount == 0)
            return;
        jumpIndex = Math.Min(jumpIndex, CellCount - 1);
        var (range, position, place) = (ScrollRange, ScrollContent.AnchoredPosition, PlaceOf(jumpIndex, jumpOffset));
        // Along an axis on which all is visible, nothing moves.
        var target = new Vector2(range.X > 0f ? range.X / 2f - place.X : position.X, range.Y > 0f ? range.Y / 2f - place.Y : position.Y);
        var step = jumpSpeed > 0f ? jumpSpeed * Time.UiDeltaTime * range : new Vector2(float.PositiveInfinity);
        var next = Vector2.Clamp(target, position - step, position + step);
        // Not as its NormalizedPosition, which the view would repeat if layout still changes its size, while the list keeps its first cell.
        ScrollContent.AnchoredPosition = next;
        ScrollRect.StopMovement();
        ScrollRect.Destination = range / 2f - target;
        refreshActive = true;
        if (next.Equals(target))
            (arrival, jumpIndex) = ((jumpIndex, jumpOffset, next), NoJump);
    }
}
