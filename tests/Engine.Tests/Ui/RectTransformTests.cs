using System.Numerics;

namespace Engine.Tests;

public sealed class RectTransformTests : EngineTest
{
    private sealed class Listener : UiBehaviour
    {
        public int Changes;

        protected override void OnRectChanged() => Changes++;
    }

    private readonly RectTransform parent;

    public RectTransformTests() => parent = New(null, 200, 100);

    private static RectTransform New(Transform? parent, float width, float height)
    {
        var rect = (RectTransform)new GameObject("rect", typeof(RectTransform)).Transform;
        rect.SetParent(parent, keepWorldTransform: false);
        rect.SizeDelta = new Vector2(width, height);
        return rect;
    }

    [Fact]
    public void A_stretched_child_follows_its_parent()
    {
        var child = New(parent, 0, 0);
        child.AnchorMin = Vector2.Zero;
        child.AnchorMax = new Vector2(1f, 0.5f);
        child.OffsetMin = new Vector2(10, 5);
        child.OffsetMax = new Vector2(-20, -5);
        Assert.Equal(new Vector2(170, 40), child.Rect.Size);
        parent.SizeDelta = new Vector2(400, 200);
        Assert.Equal(new Vector2(370, 90), child.Rect.Size);
        Assert.Equal(new Vector3(-200 + 10 + 185, -100 + 5 + 45, 0), child.LocalPosition);
        parent.Pivot = Vector2.Zero;
        Assert.Equal(new Vector3(195, 50, 0), child.LocalPosition);
    }

    [Fact]
    public void SetSize_keeps_the_current_anchors()
    {
        var child = New(parent, 0, 30);
        child.AnchorMin = Vector2.Zero;
        child.AnchorMax = Vector2.UnitX;
        child.SetSize(0, 50);
        Assert.Equal(new Vector2(50, 30), child.Rect.Size);
        parent.SetSize(0, 300);
        Assert.Equal(150f, child.Rect.Width);
    }

    [Fact]
    public void Components_are_notified_of_resizing_but_not_of_moving()
    {
        var child = New(parent, 0, 0);
        child.StretchOverParent();
        var listener = child.GameObject.AddComponent<Listener>();
        _ = child.Rect;
        parent.AnchoredPosition = new Vector2(5, 5);
        child.AnchoredPosition = new Vector2(5, 5);
        Assert.Equal(0, listener.Changes);
        parent.SizeDelta = new Vector2(10, 10);
        Assert.Equal(1, listener.Changes);
    }

    [Fact]
    public void A_plain_object_keeps_its_position_when_it_becomes_a_rectangle()
    {
        parent.Pivot = Vector2.Zero;
        var plain = new GameObject("plain");
        plain.Transform.SetParent(parent, keepWorldTransform: false);
        plain.Transform.LocalPosition = new Vector3(7, 8, 9);
        plain.AddComponent<RectTransform>();
        Assert.Equal(new Vector3(7, 8, 9), plain.Transform.LocalPosition);
        Assert.Equal(new Vector2(7 - 100, 8 - 50), ((RectTransform)plain.Transform).AnchoredPosition);
    }

    [Fact]
    public void Screen_points_are_projected_onto_rotated_rectangles()
    {
        parent.LocalRotation = Rotations.Euler(new Vector3(0, 0, 90));
        Assert.True(parent.ContainsScreenPoint(new Vector2(-40, 90), null));
        Assert.False(parent.ContainsScreenPoint(new Vector2(90, 40), null));
        Assert.True(parent.TryScreenToLocal(new Vector2(0, 90), null, out var local));
        Assert.Equal(90f, local.X, 3f);
        parent.LocalRotation = Rotations.Euler(new Vector3(0, 90, 0));
        Assert.False(parent.TryScreenToWorld(new Vector2(0, 0), null, out _));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(0, 30)]
    [InlineData(60, 30)]
    public void Points_have_a_place_in_a_window_that_was_scaled_by_two_factors(float yaw, float roll)
    {
        parent.LocalPosition = new Vector3(40, 30, 5);
        parent.LocalScale = new Vector3(0.5f, 2f, 0f);
        var child = New(parent, 80, 40);
        child.LocalRotation = Rotations.Euler(new Vector3(0, yaw, roll));
        var point = new Vector3(12, -7, 0);
        Assert.True(Vector3.Distance(point, child.PointToLocal(child.PointToWorld(point))) < 0.001f);
        child.Position = parent.PointToWorld(point);
        Assert.True(Vector3.Distance(point, child.LocalPosition) < 0.001f);
        child.LocalScale = Vector3.Zero;
        Assert.Equal(Vector3.Zero, child.PointToLocal(point));
    }
}
