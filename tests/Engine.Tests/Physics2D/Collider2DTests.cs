/*
 * Checks point tests and trigger entries against an L-shaped polygon that is scaled by 10 and
 * moved to x = 100. It covers x from 100 to 120 and y from 0 to 20, except for the notch beyond
 * (110, 10).
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class Collider2DTests : EngineTest
{
    private readonly PolygonCollider2D corner = new GameObject("corner").AddComponent<PolygonCollider2D>();

    public Collider2DTests()
    {
        corner.Points = [new(0f, 0f), new(2f, 0f), new(2f, 1f), new(1f, 1f), new(1f, 2f), new(0f, 2f)];
        // The depth of 7 must not matter: the box in the trigger test moves at depth 0 and still
        // enters.
        corner.Transform.Position = new Vector3(100f, 0f, 7f);
        corner.Transform.LocalScale = new Vector3(10f);
    }

    [Theory]
    [InlineData(105f, 15f, true)]
    [InlineData(105f, 10f, true)]
    [InlineData(115f, 15f, false)]
    [InlineData(0.5f, 0.5f, false)]
    public void A_concave_polygon_contains_points_in_world_space(float x, float y, bool isInside) =>
        Assert.Equal(isInside, corner.OverlapPoint(new Vector2(x, y)));

    [Fact]
    public void A_trigger_reports_each_entry_once_to_both_sides()
    {
        var own = corner.GameObject.AddComponent<Listener>();
        var box = new GameObject("box").AddComponent<BoxCollider2D>();
        var other = box.GameObject.AddComponent<Listener>();
        Assert.Equal(0, MoveTo(105f, 5f));
        corner.IsTrigger = true;
        // The box leaves before a frame runs, so switching the trigger on reports nothing. Its new
        // place is in the notch, within the polygon's bounds but outside its shape.
        Assert.Equal(0, MoveTo(115f, 15f));
        // The centre is still 0.2 outside the edge at x = 110, but the box itself reaches across.
        Assert.Equal(1, MoveTo(110.2f, 15f));
        Assert.Equal(1, MoveTo(105f, 5f));
        Assert.Equal(1, MoveTo(0f, 0f));
        Assert.Equal(2, MoveTo(105f, 5f));
        box.Enabled = false;
        box.Enabled = true;
        // The box has not moved; being switched off and on counts as a new entry.
        Assert.Equal(3, MoveTo(105f, 5f));
        Assert.Equal(["box", "box", "box"], own.Entered);
        Assert.Equal(["corner", "corner", "corner"], other.Entered);

        int MoveTo(float x, float y)
        {
            box.Transform.Position = new Vector3(x, y, 0f);
            Frame.Run();
            Frame.Run();
            return own.Entered.Count;
        }
    }

    private sealed class Listener : Behaviour, ITriggerListener2D
    {
        public List<string> Entered { get; } = [];

        public void OnTriggerEnter2D(Collider2D other) => Entered.Add(other.Name);
    }
}
