/*
 * Pins down when a MeshFilter shares a mesh and when it has one of its own. Reading SharedMesh
 * never copies, whereas reading Mesh gives the object a copy unless the mesh is already its own,
 * and an assigned mesh counts as such. The tests paint vertex colours through one filter and look
 * for them through others, with clones and prefabs as the cases where ownership changes hands.
 */
using System.Numerics;

namespace Engine.Tests.Rendering;

public sealed class MeshFilterTests : EngineTest
{
    private static readonly Color32[] Painted = [Color32.White, Color32.White, Color32.White];

    [Fact]
    public void Who_paints_the_mesh_of_one_object_paints_no_other()
    {
        var shared = new Mesh { Vertices = new Vector3[3], Bounds = new(default, Vector3.One) };
        var (first, second) = (Crate(shared), Crate(shared));
        var lod = new Override<MeshFilter, Mesh?>(MeshFilter.MeshState);
        lod.Set(first, new Mesh());

        var own = first.Mesh;
        own.Colors = Painted;
        var clone = EngineObject.Instantiate(first);
        own.Colors = [];

        // The mesh made by access replaces the shared one even while the override is set, and
        // clearing the override must not bring the old one back. The clone was made between
        // painting and clearing, so its three colours prove a copy of that moment.
        Assert.Equal([own, own, shared], new[] { first.Mesh, first.SharedMesh, second.SharedMesh });
        Assert.Equal([0, 0, 3], new[] { shared, own, clone.SharedMesh }.Select(static mesh => mesh!.Colors.Length));
        lod.Clear();
        Assert.Same(own, first.SharedMesh);
    }

    [Fact]
    public void A_mesh_that_a_script_has_assigned_is_the_objects_own_as_it_is()
    {
        var mesh = new Mesh { Vertices = new Vector3[3] };
        var (first, second) = (Crate(null), Crate(new Mesh()));
        // A chained assignment hands the same reference to both setters without reading
        // second.Mesh, so no copy arises here.
        first.Mesh = second.Mesh = mesh;
        first.Mesh.RecalculateBounds();
        var clone = EngineObject.Instantiate(first);
        mesh.Colors = Painted;
        Assert.Equal([mesh, mesh, mesh], new[] { first.SharedMesh, second.Mesh, clone.SharedMesh });

        // The clone shares the assigned mesh only until this access, which gives it its own.
        clone.Mesh.Colors = [];
        Assert.Equal(Painted, first.Mesh.Colors);
        // Now first borrows the clone's mesh, so painting through first.Mesh has to copy it again.
        first.SharedMesh = clone.SharedMesh;
        first.Mesh.Colors = Painted;
        Assert.Empty(clone.Mesh.Colors);
    }

    /// <summary>A script may measure or paint a prefab before it spawns thousands of it, which are then still drawn together.</summary>
    [Fact]
    public void Instances_share_the_mesh_of_their_prefab_until_they_access_theirs()
    {
        var prefab = Crate(new Mesh { Vertices = new Vector3[3] });
        // The mark makes the crate a prefab. Clones of an unmarked object take a copy of a mesh it
        // made for itself; these keep the very same one.
        prefab.GameObject.MarkInertRoot(true);
        var mesh = prefab.Mesh;
        var (first, second) = (EngineObject.Instantiate(prefab), EngineObject.Instantiate(prefab));
        Assert.Equal([mesh, mesh], new[] { first.SharedMesh, second.SharedMesh });
        first.Mesh.Colors = Painted;
        Assert.Empty(second.SharedMesh!.Colors);
    }

    [Fact]
    public void An_objects_own_mesh_has_all_that_the_shared_one_has()
    {
        var shared = new Mesh { Vertices = new Vector3[3], Normals = new Vector3[3], Bounds = new(default, Vector3.One) };
        shared.SetIndices([0, 1], 0, MeshTopology.Lines);
        shared.SetTriangles([0, 1, 2], 1);
        shared.SetColors([new Color(9f, 0f, 0f), default, default]);
        shared.SetUv(2, [Vector4.One, default, default]);
        (shared.BoneWeights, shared.BindPoses) = ([new BoneWeight { Bone0 = 1 }, default, default], [Matrix4.Identity, Matrix4.Identity]);
        var own = Crate(shared).Mesh;
        Assert.NotSame(shared, own);
        Assert.Equal(Describe(shared), Describe(own));
        var triangles = own.Bvh;
        Assert.Same(triangles, shared.Bvh);
        // Assigning even the same values counts as a change: the copy gets a new Bvh, while the
        // shared mesh keeps the one both had in common.
        own.Vertices = own.Vertices;
        Assert.NotSame(triangles, own.Bvh);
        Assert.Same(triangles, shared.Bvh);

        static string Describe(Mesh mesh) => string.Join(' ', [
            mesh.Bounds, mesh.GetSubMesh(0), mesh.GetSubMesh(1), .. mesh.Triangles, mesh.BoneWeights[0].Bone0, mesh.BindPoses.Length,
            .. Enum.GetValues<VertexChannel>().Select(channel => Convert.ToHexString(mesh.Span<byte>(channel)))]);
    }

    private static MeshFilter Crate(Mesh? mesh)
    {
        var filter = new GameObject("crate").AddComponent<MeshFilter>();
        filter.SharedMesh = mesh;
        return filter;
    }
}
