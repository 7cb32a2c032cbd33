namespace Brennik;

/// <summary>Duplicates meshes.</summary>
public static class MeshExtensions
{
    /// <summary>A deep copy with the same vertices and submeshes.</summary>
    public static Mesh Duplicate(this Mesh mesh)
    {
        var copy = new Mesh
        {
            Name = mesh.Name + " (Clone)",
            Vertices = mesh.Vertices,
            Uv = mesh.Uv,
            Uv2 = mesh.Uv2,
            Uv3 = mesh.Uv3,
            Uv4 = mesh.Uv4,
            Normals = mesh.Normals,
            Tangents = mesh.Tangents,
            Colors = mesh.Colors,
            BoneWeights = mesh.BoneWeights,
            BindPoses = mesh.BindPoses,
        };
        for (var i = 0; i < mesh.SubMeshCount; i++)
            copy.SetIndices(mesh.GetTriangles(i), i, mesh.GetSubMesh(i).Topology);
        copy.Bounds = mesh.Bounds;
        return copy;
    }
}
