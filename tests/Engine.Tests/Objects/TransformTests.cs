using System.Numerics;

namespace Engine.Tests;

public sealed class TransformTests : EngineTest
{
    [Fact]
    public void Reparenting_keeps_the_world_or_local_transform()
    {
        var parent = new GameObject("parent").Transform;
        parent.Position = new Vector3(1, 2, 3);
        parent.EulerAngles = new Vector3(0, 90, 0);
        parent.LocalScale = new Vector3(2, 2, 2);
        var child = new GameObject("child").Transform;
        child.Position = new Vector3(5, 0, 0);
        child.Parent = parent;
        AssertNear(new Vector3(5, 0, 0), child.Position);
        AssertNear(Vector3.One, child.LossyScale);
        child.SetParent(null, keepWorldTransform: false);
        AssertNear(new Vector3(0.5f, 0.5f, 0.5f), child.LocalScale);
        child.SetParent(parent, keepWorldTransform: false);
        AssertNear(new Vector3(5, 0, 0), child.Position);
    }

    [Fact]
    public void Axes_rotate_by_the_conventions()
    {
        var t = new GameObject("t").Transform;
        t.EulerAngles = new Vector3(0, 90, 0);
        AssertNear(Vector3.UnitX, t.Forward);
        t.EulerAngles = new Vector3(90, 0, 0);
        AssertNear(-Vector3.UnitY, t.Forward);
        t.LookAt(new Vector3(0, 0, -3));
        AssertNear(-Vector3.UnitZ, t.Forward);
        AssertNear(new Vector3(0, 180, 0), t.EulerAngles);
    }

    [Theory]
    [InlineData(10, 20, 30)]
    [InlineData(350, 200, 5)]
    [InlineData(90, 40, 0)]
    [InlineData(270, 40, 0)]
    public void Euler_angles_read_back(float x, float y, float z) =>
        AssertNear(new Vector3(x, y, z), Rotations.Euler(x, y, z).ToEuler(), 0.05f);

    [Fact]
    public void Moving_a_parent_moves_its_descendants()
    {
        var parent = new GameObject("parent").Transform;
        var child = new GameObject("child").Transform;
        child.Parent = parent;
        child.LocalPosition = Vector3.UnitX;
        AssertNear(Vector3.UnitX, child.Position);
        parent.Position = new Vector3(0, 3, 0);
        AssertNear(new Vector3(1, 3, 0), child.Position);
        parent.LocalScale = new Vector3(2, 1, 1);
        AssertNear(new Vector3(2, 3, 0), child.Position);
    }

    [Fact]
    public void A_rectangle_follows_its_anchors()
    {
        var outer = new GameObject("outer", typeof(RectTransform));
        var outerRect = (RectTransform)outer.Transform;
        outerRect.SizeDelta = new Vector2(200, 100);
        var inner = (RectTransform)new GameObject("inner", typeof(RectTransform)).Transform;
        inner.SetParent(outerRect, false);
        inner.AnchorMin = Vector2.Zero;
        inner.AnchorMax = Vector2.One;
        inner.OffsetMin = new Vector2(10, 20);
        inner.OffsetMax = new Vector2(-30, -40);
        Assert.Equal(new Vector2(160, 40), inner.Rect.Size);
        AssertNear(new Vector3(-10, -10, 0), inner.LocalPosition);
        outerRect.SizeDelta = new Vector2(300, 100);
        Assert.Equal(new Vector2(260, 40), inner.Rect.Size);
        inner.Pivot = Vector2.Zero;
        inner.LocalPosition = Vector3.Zero;
        AssertNear(Vector3.Zero, inner.Position);
    }
}
