namespace Brennik;

/// <summary>Duplicates meshes.</summary>
public static class MeshExtensions
{
    /// <summary>A deep copy with the same vertices and submeshes.</summary>
    public static Mesh Duplicate(this Mesh mesh) => mesh.Copy(mesh.Name + " (Clone)");
}
