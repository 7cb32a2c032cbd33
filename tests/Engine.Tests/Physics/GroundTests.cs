/*
 * Builds one random ground of 60 by 60 cells twice, as a HeightFieldCollider and as a
 * MeshCollider, and fires rays at both. The constructor derives heights and vertices from the same
 * draws, and xUnit runs it anew for each test case, so a test may move, replace or break its
 * colliders. The generator has a fixed seed and serves both the constructor and the ray
 * comparison, so one more draw in the constructor changes the rays that follow.
 */
using System.Numerics;

namespace Engine.Tests;

/// <summary>A hilly ground as a mesh and as a height field: both must give the same hits.</summary>
public sealed class GroundTests : EngineTest
{
    private const int Cells = 60;
    private const float Side = 300f;
    private readonly float[,] heights = new float[Cells + 1, Cells + 1];
    private readonly Vector3[] vertices = new Vector3[(Cells + 1) * (Cells + 1)];
    private readonly int[] triangles = new int[Cells * Cells * 6];
    private readonly Random random = new(3);

    public GroundTests()
    {
        var size = new Vector3(Side, 64f, Side);
        for (var i = 0; i < vertices.Length; i++)
        {
            var (x, z) = (i % (Cells + 1), i / (Cells + 1));
            // Shares of the 64 metres that a float holds exactly, so that both surfaces are the same.
            heights[z, x] = MathF.Round(random.NextSingle() * 256f) / 512f;
            vertices[i] = new Vector3(x * (Side / Cells), heights[z, x] * size.Y, z * (Side / Cells));
        }
        for (var i = 0; i < Cells * Cells; i++)
        {
            // Skips the extra vertex at the end of each row: cell 61 is row 1, column 1, and
            // starts at vertex 1 * 61 + 1 = 62.
            var corner = i / Cells * (Cells + 1) + i % Cells;
            // Both triangles share the diagonal from (x, z) to (x + 1, z + 1). The height field
            // has to split its cells the same way, or the surfaces differ between the vertices.
            int[] cell = [corner, corner + Cells + 2, corner + 1, corner, corner + Cells + 1, corner + Cells + 2];
            cell.CopyTo(triangles, i * 6);
        }
        Field = new GameObject("field").AddComponent<HeightFieldCollider>();
        Field.Field = new HeightField(size, heights);
        Mesh = new GameObject("mesh").AddComponent<MeshCollider>();
        Mesh.Mesh = new Mesh { Vertices = vertices, Triangles = triangles };
    }

    private HeightFieldCollider Field { get; }

    private MeshCollider Mesh { get; }

    [Fact]
    public void Mesh_and_height_field_agree_on_any_ray()
    {
        var hits = 0;
        for (var i = 0; i < 20_000; i++)
        {
            var from = new Vector3(random.NextSingle() * 400f - 50f, random.NextSingle() * 80f, random.NextSingle() * 400f - 50f);
            var to = new Vector3(random.NextSingle() * Side, random.NextSingle() * 40f, random.NextSingle() * Side);
            // A third each: anywhere, along an axis of the grid, along a diagonal of its cells.
            var direction = (i % 3) switch { 0 => to - from, 1 => new Vector3(to.X - from.X, -1f, 0f), _ => new Vector3(1f, -0.1f, 1f) };
            var ray = new Ray(from, direction.Normalized());
            var onField = Field.Raycast(ray, out var field);
            Assert.Equal(onField, Mesh.Raycast(ray, out var mesh));
            // Also compared after a miss, so both colliders must then leave the same distance.
            Assert.Equal(field.Distance, mesh.Distance, 1e-3f);
            hits += onField ? 1 : 0;
        }
        // Keeps the comparison meaningful: it would prove little if nearly all rays hit or nearly
        // all missed.
        Assert.InRange(hits, 5_000, 19_000);
    }

    [Theory]
    [InlineData(0f, 1f)]
    [InlineData(33f, 0.37f)]
    public void No_ray_slips_through_a_vertex_or_an_edge(float turn, float scale)
    {
        Mesh.Transform.SetPositionAndRotation(new Vector3(1234.5f, 0f, -777.7f), Rotations.Euler(0f, turn, 0f));
        Mesh.Transform.LocalScale = new Vector3(scale);
        for (var i = 0; i < triangles.Length; i++)
        {
            // Pairs a corner with the next one of its triangle; for i = 5 the second index is 3 +
            // 6 % 3 = 3, so the last corner pairs with the first.
            var (a, b) = (vertices[triangles[i]], vertices[triangles[i / 3 * 3 + (i + 1) % 3]]);
            if (IsOnRim(a) || IsOnRim(b))
                continue;
            // The share runs through 0, 0.25, 0.5, 0.75 and 1, so rays meet the vertices as well
            // as points between them.
            var aim = Vector3.Lerp(a, b, i % 5 * 0.25f);
            var target = Mesh.Transform.PointToWorld(aim);
            Assert.True(Mesh.Raycast(new Ray(target with { Y = 10_000f }, -Vector3.UnitY), out var hit), $"through {aim}");
            Assert.Equal(target.Y, hit.Point.Y, 0.01f);
            // The field stays unmoved at the origin, so the local point is also the world point.
            Assert.True(Field.Raycast(new Ray(aim with { Y = 10_000f }, -Vector3.UnitY), out hit), $"through {aim}");
            Assert.Equal(aim.Y, hit.Point.Y, 0.001f);
        }
    }

    [Fact]
    public void A_mesh_builds_one_BVH_for_all_its_colliders_and_rebuilds_it_after_a_change()
    {
        var other = new GameObject("other").AddComponent<MeshCollider>();
        other.Mesh = Mesh.Mesh;
        Assert.Same(Mesh.Mesh!.Bvh, other.Mesh!.Bvh);
        Assert.True(other.Raycast(new Ray(new Vector3(50f, 100f, 50f), -Vector3.UnitY), out _));
        other.Mesh.Vertices = Array.ConvertAll(vertices, static corner => corner + new Vector3(1000f, 0f, 0f));
        // Rays are checked only after the mesh is assigned again, so the test promises nothing for
        // a change without this step.
        other.Mesh = other.Mesh;
        Assert.False(other.Raycast(new Ray(new Vector3(50f, 100f, 50f), -Vector3.UnitY), out _));
        Assert.True(other.Raycast(new Ray(new Vector3(1050f, 100f, 50f), -Vector3.UnitY), out _));
    }

    [Fact]
    public void Broken_meshes_are_harmless()
    {
        // The first triangle has no area because two corners coincide, the second has a corner
        // that is not a number.
        Mesh.Mesh = new Mesh { Vertices = [Vector3.Zero, Vector3.UnitZ, Vector3.UnitZ, new Vector3(float.NaN)], Triangles = [0, 1, 2, 0, 1, 3] };
        Assert.False(Mesh.Raycast(new Ray(new Vector3(0f, 1f, 0f), -Vector3.UnitY), out _));
        Mesh.Mesh = new Mesh();
        Assert.False(Mesh.Raycast(new Ray(new Vector3(0f, 1f, 0f), -Vector3.UnitY), out _));
        // Only the mesh collider gets the broken position; a query over the whole scene must still
        // find the field.
        Mesh.Transform.Position = new Vector3(float.NaN);
        Assert.True(Physics.Raycast(new Vector3(50f, 100f, 50f), -Vector3.UnitY, out _));
    }

    private static bool IsOnRim(Vector3 corner) => corner.X is <= 0f or >= Side || corner.Z is <= 0f or >= Side;
}
