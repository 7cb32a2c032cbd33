using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>Holds the mesh drawn by the mesh renderer on the same object.</summary>
[ScriptType("Engine.MeshFilter")]
public sealed class MeshFilter : Component
{
    private Mesh? mesh;

    /// <summary>The mesh, which others may use too.</summary>
    [Saved("mesh"), ScriptMember]
    public Mesh? SharedMesh
    {
        get => mesh;
        set
        {
            mesh = value;
            if (IsAttached)
                GetComponent<MeshRenderer>().OrNull()?.FollowMesh();
        }
    }

    /// <summary>A mesh for this object alone: a new one if it had none.</summary>
    [ScriptMember, AllowNull]
    public Mesh Mesh
    {
        get
        {
            if (mesh == null)
                SharedMesh = new Mesh { Name = "Instance" };
            return mesh!;
        }
        set => SharedMesh = value;
    }
}
