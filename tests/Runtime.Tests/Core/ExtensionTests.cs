using System.Numerics;

namespace Runtime.Tests.Core;

public sealed class ExtensionTests : EngineTest
{
    [Fact]
    public void A_copied_mesh_keeps_its_submeshes()
    {
        var mesh = new Mesh { Name = "roof", Vertices = [Vector3.Zero, Vector3.UnitX, Vector3.UnitY, Vector3.One], Uv = new Vector2[4] };
        mesh.SetTriangles([0, 1, 2], 0);
        mesh.SetIndices([2, 3], 1, MeshTopology.Lines);
        var copy = mesh.Duplicate();
        Assert.Equal("roof (Clone)", copy.Name);
        Assert.Equal(2, copy.SubMeshCount);
        Assert.Equal([2, 3], copy.GetTriangles(1));
        Assert.Equal(MeshTopology.Lines, copy.GetSubMesh(1).Topology);
    }

    [Fact]
    public void Objects_are_found_by_path_and_by_name()
    {
        var root = new GameObject("root").Transform;
        var a = new GameObject("a").Transform;
        var deep = new GameObject("b").Transform;
        var b = new GameObject("b").Transform;
        a.SetParent(root);
        new GameObject("c").Transform.SetParent(a);
        deep.SetParent(a.GetChild(0));
        b.SetParent(a);
        Assert.Same(root, root.FindHard(""));
        Assert.Same(b, root.FindHard("a/b"));
        Assert.Null(root.FindHard("b"));
        Assert.Same(deep, root.FindByName("b"));
        Assert.Same(root, root.FindByName("b", "root"));
        deep.GetOrAddComponentDontSave<PoolStrategy>();
        Assert.Equal(52, (int)deep.GetComponent<PoolStrategy>()!.HideFlags);
        root.GameObject.SetLayerRecursively(3);
        Assert.Equal(3, deep.GameObject.Layer);
    }

    [Fact]
    public void Lists_are_changed_only_where_they_should_be()
    {
        var list = Enumerable.Range(0, 10).ToList();
        MiscUtilities.PartialShuffle(list, 3, 7);
        Assert.Equal([0, 1, 2], list[..3]);
        Assert.Equal([8, 9], list[8..]);
        MiscUtilities.PartialSort(list, 3, 7);
        Assert.Equal(Enumerable.Range(0, 10), list);
        var table = list.ToDictionary(n => n);
        table.RemoveAll((key, _) => key % 2 == 0);
        Assert.Equal([1, 3, 5, 7, 9], table.Keys.Order());
        Assert.Equal(["b", "a", "c"], new[] { "b", "a", "b", "c", "a" }.RemoveDuplicate());
        Assert.Equal([null, "a"], new object[] { 1, "a" }.Cast<object, string>());
        Assert.Equal(new Color(0, 1, 0, 1), new Color(float.NaN, 2, -1, float.PositiveInfinity).Clamp());
    }

    [Fact]
    public void A_spline_is_smooth_where_its_curves_meet()
    {
        var spline = new GameObject("spline").AddComponent<BezierSpline>();
        spline.AddCurve();
        spline.SetControlPointMode(3, BezierControlPointMode.Mirrored);
        spline.SetControlPoint(2, new Vector3(4, -1, 0));
        Assert.True(spline.GetPoint(0.5f).IsNear(spline.GetControlPoint(3)));
        Assert.True(Vector3.Distance(spline.GetVelocity(0.4999f), spline.GetVelocity(0.5001f)) < 0.01f);
        spline.Loop = true;
        Assert.True(spline.GetPoint(0f).IsNear(spline.GetPoint(1f)));
    }

    [Fact]
    public void Touching_spheres_intersect()
    {
        var ball = new SphereBounds(Vector3.Zero, 1f);
        Assert.True(ball.Intersects(new SphereBounds(new Vector3(2, 0, 0), 1f)));
        Assert.False(ball.Intersects(new SphereBounds(new Vector3(2.001f, 0, 0), 1f)));
        Assert.True(ball.Intersects(new Bounds(new Vector3(2, 0, 0), Vector3.One)));
        Assert.False(ball.Intersects(new Bounds(new Vector3(2.001f, 0, 0), Vector3.One)));
    }
}
