using System.Numerics;

namespace Engine.Tests;

public sealed class ColliderTests : EngineTest
{
    private static readonly Vector3 Down = -Vector3.UnitY;

    public static TheoryData<string, Vector3, Vector3, Vector3, Vector3> Shots => new()
    {
        // kind, origin, direction, point, normal; every object stands at (10, 0, 0) with a scale of 2
        { "box", new(10.5f, 10_000, 0), Down, new(10.5f, 1, 0), Vector3.UnitY },
        { "box", new(0, 0.5f, 0.5f), Vector3.UnitX, new(9, 0.5f, 0.5f), -Vector3.UnitX },
        { "box", new(11, 5, 1), Down, new(11, 1, 1), Vector3.UnitY },
        { "sphere", new(10, 10_000, 0), Down, new(10, 1, 0), Vector3.UnitY },
        { "sphere", new(10.6f, -5, 0), Vector3.UnitY, new(10.6f, -0.8f, 0), new(0.6f, -0.8f, 0) },
        { "capsule", new(10, 10_000, 0), Down, new(10, 2, 0), Vector3.UnitY },
        { "capsule", new(10, 0.5f, -5), Vector3.UnitZ, new(10, 0.5f, -1), -Vector3.UnitZ },
        { "capsule", new(0, 1.6f, 0), Vector3.UnitX, new(9.2f, 1.6f, 0), new(-0.8f, 0.6f, 0) },
        { "lying capsule", new(11.6f, 5, 0), Down, new(11.6f, 0.8f, 0), new(0.6f, 0.8f, 0) },
        { "mesh", new(10.5f, 10_000, 0.5f), Down, new(10.5f, 0, 0.5f), Vector3.UnitY },
        { "mirrored mesh", new(9.5f, 10_000, 0.5f), Down, new(9.5f, 0, 0.5f), Vector3.UnitY },
        { "field", new(11, 10_000, 0.5f), Down, new(11, 1, 0.5f), new(-0.70710677f, 0.70710677f, 0) },
    };

    [Theory]
    [MemberData(nameof(Shots))]
    public void A_ray_hits_each_shape_where_it_is(string kind, Vector3 origin, Vector3 direction, Vector3 point, Vector3 normal)
    {
        var collider = Make(kind);
        Assert.True(Physics.Raycast(origin, direction * 3f, out var hit));
        Assert.Same(collider, hit.Collider);
        AssertNear(point, hit.Point);
        AssertNear(normal, hit.Normal);
        Assert.Equal(Vector3.Distance(origin, point), hit.Distance, 1e-3f * MathF.Max(1f, hit.Distance * 1e-3f));
        Assert.True(collider.Bounds.Contains(Vector3.Lerp(hit.Point, collider.Bounds.Center, 0.01f)));

        Assert.False(Physics.Raycast(origin, -direction, out hit));
        Assert.Equal(default, hit);
        Assert.False(Physics.Raycast(origin, direction, out _, Vector3.Distance(origin, point) * 0.99f));
        Assert.False(Physics.Raycast(origin, Vector3.Zero, out _));
    }

    [Theory]
    [InlineData("box")]
    [InlineData("sphere")]
    [InlineData("capsule")]
    public void A_ray_that_starts_inside_hits_nothing(string kind)
    {
        var collider = Make(kind);
        foreach (var direction in new[] { Vector3.UnitX, -Vector3.UnitY, new Vector3(1, 2, 3) })
            Assert.False(collider.Raycast(new Ray(new Vector3(10.1f, 0.1f, 0), direction.Normalized()), out _));
    }

    [Fact]
    public void A_mesh_is_hit_from_its_front_only()
    {
        Make("mesh");
        Assert.False(Physics.Raycast(new Vector3(10.5f, -5, 0.5f), Vector3.UnitY, out _));
    }

    [Fact]
    public void Changes_of_this_very_frame_count()
    {
        var parent = new GameObject("parent");
        var collider = new GameObject("box").AddComponent<BoxCollider>();
        collider.Transform.SetParent(parent.Transform);
        bool IsHit(float x) => Physics.Raycast(new Vector3(x, 10, 0), Down, out _);

        Assert.True(IsHit(0));
        parent.Transform.Position = new Vector3(5, 0, 0);
        Assert.Equal((false, true), (IsHit(0), IsHit(5)));
        collider.Size = new Vector3(4, 1, 1);
        Assert.True(IsHit(6.9f));
        collider.Center = new Vector3(1, 0, 0);
        Assert.True(IsHit(7.9f));
        collider.Enabled = false;
        Assert.False(IsHit(5));
        collider.Enabled = true;
        Assert.True(IsHit(5));
        parent.SetActive(false);
        Assert.False(IsHit(5) || collider.Raycast(new Ray(new Vector3(5, 10, 0), Down), out _));
        parent.SetActive(true);
        parent.Transform.LocalScale = Vector3.Zero;
        Assert.False(IsHit(5));
        parent.Transform.LocalScale = Vector3.One;
        Assert.True(IsHit(5));
        EngineObject.DestroyNow(collider);
        Assert.False(IsHit(5));
    }

    [Fact]
    public void Layers_choose_what_is_hit()
    {
        var upper = Platform(5, layer: 8);
        var lower = Platform(0, layer: Physics.UnhitLayer);
        Assert.True(Physics.Raycast(new Vector3(0, 10, 0), Down, out var hit, layerMask: 1 << 8));
        Assert.Same(upper, hit.Collider);
        Assert.True(Physics.Raycast(new Vector3(0, 10, 0), Down, out hit, layerMask: 1 << Physics.UnhitLayer));
        Assert.Same(lower, hit.Collider);
        upper.GameObject.Layer = 9;
        Assert.False(Physics.Raycast(new Vector3(0, 10, 0), Down, out _, layerMask: 1 << 8));
        EngineObject.DestroyNow(upper);
        Assert.False(Physics.Raycast(new Vector3(0, 10, 0), Down, out _));
    }

    [Fact]
    public void All_hits_are_one_for_each_collider_and_the_nearest_if_there_are_too_many()
    {
        for (var i = 0; i < 20; i++)
            Platform(i * 7 % 20 * 2, layer: 0);
        var hits = new RayHit[8];
        Assert.Equal(8, Physics.RaycastAll(new Vector3(0, 100, 0), Down, hits));
        Assert.Equal([24.5f, 26.5f, 28.5f, 30.5f, 32.5f, 34.5f, 36.5f, 38.5f], hits.Select(static hit => hit.Point.Y).Order());
        Assert.Equal(3, Physics.RaycastAll(new Vector3(0, 5, 0), Down, hits));
        Assert.Equal(0, Physics.RaycastAll(new Vector3(0, 100, 0), Down, []));
    }

    [Fact]
    public void Among_thousands_that_come_move_and_go_the_nearest_is_found()
    {
        var random = new Random(7);
        Vector3 Anywhere(float size) => new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * size;
        var colliders = new List<Collider>();
        var found = 0;
        for (var round = 0; round < 400; round++)
        {
            for (var i = 0; i < 10; i++)
            {
                var added = new GameObject("shape").AddComponent(i % 2 == 0 ? typeof(BoxCollider) : typeof(SphereCollider));
                added.Transform.SetPositionAndRotation(Anywhere(40), Rotations.Euler(Anywhere(360)));
                colliders.Add((Collider)added);
            }
            for (var i = 0; i < 20; i++)
                colliders[random.Next(colliders.Count)].Transform.Position += Anywhere(i);
            for (var i = 0; i < 7; i++)
            {
                var gone = random.Next(colliders.Count);
                EngineObject.DestroyNow(colliders[gone].GameObject);
                colliders.RemoveAt(gone);
            }
            var origin = Anywhere(60);
            var ray = new Ray(origin, (Anywhere(40) - origin).Normalized());
            var nearest = colliders.Select(collider => collider.Raycast(ray, out var own) ? own.Distance : float.PositiveInfinity).Min();
            var isHit = Physics.Raycast(ray, out var hit);
            Assert.Equal(nearest, isHit ? hit.Distance : float.PositiveInfinity);
            found += isHit ? 1 : 0;
        }
        Assert.InRange(found, 40, 399);
    }

    [Fact]
    public void However_many_colliders_are_at_one_place_they_are_listed_in_order_and_the_newest_is_hit()
    {
        const int count = 3000;
        var (pile, hits) = (new List<BoxCollider>(), new RayHit[count]);
        while (pile.Count < count)
        {
            pile.Add(Platform(0, layer: 0));
            if (pile.Count is 3 or 100 or count)
                Check();
        }
        for (var i = 0; i < 50; i++)
        {
            // One that has moved away and back is the newest.
            var moved = pile[i * 31];
            pile.Remove(moved);
            moved.Transform.Position += Vector3.UnitX * 10f;
            Check();
            moved.Transform.Position -= Vector3.UnitX * 10f;
            pile.Add(moved);
            Check();
        }
        // The newest leave first, and others come.
        while (pile.Count > 100)
        {
            for (var gone = pile.Count / 3; gone > 0; gone--)
            {
                EngineObject.DestroyNow(pile[^1].GameObject);
                pile.RemoveAt(pile.Count - 1);
            }
            pile.AddRange([Platform(0, layer: 0), Platform(0, layer: 0)]);
            Check();
        }

        void Check()
        {
            Assert.True(Physics.Raycast(new Vector3(0, 10, 0), Down, out var hit));
            Assert.Same(pile[^1], hit.Collider);
            Assert.Equal(pile.Count, Physics.RaycastAll(new Vector3(0, 10, 0), Down, hits));
            Assert.Equal(pile, hits.Take(pile.Count).Select(static other => other.Collider));
        }
    }

    private static BoxCollider Platform(float height, int layer)
    {
        var platform = new GameObject("platform") { Layer = layer };
        platform.Transform.Position = new Vector3(0, height, 0);
        return platform.AddComponent<BoxCollider>();
    }

    private static Collider Make(string kind)
    {
        var shape = new GameObject(kind);
        shape.Transform.Position = new Vector3(10, 0, 0);
        shape.Transform.LocalScale = new Vector3(2);
        switch (kind)
        {
            case "box":
                return shape.AddComponent<BoxCollider>();
            case "sphere":
                return shape.AddComponent<SphereCollider>();
            case "capsule" or "lying capsule":
                var capsule = shape.AddComponent<CapsuleCollider>();
                capsule.Height = 2;
                capsule.Direction = kind == "capsule" ? 1 : 0;
                return capsule;
            case "field":
                var field = shape.AddComponent<HeightFieldCollider>();
                field.Field = new HeightField(new Vector3(4, 8, 4), new[,] { { 0f, 0.25f, 0.5f }, { 0f, 0.25f, 0.5f } });
                return field;
            default:
                if (kind == "mirrored mesh")
                    shape.Transform.LocalScale = new Vector3(-2, 2, 2);
                var mesh = shape.AddComponent<MeshCollider>();
                mesh.Mesh = new Mesh { Vertices = [Vector3.Zero, Vector3.UnitZ, Vector3.UnitX], Triangles = [0, 1, 2] };
                return mesh;
        }
    }
}
