using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>Holds the mesh drawn by the mesh renderer on the same object.</summary>
[ScriptType("Engine.MeshFilter")]
public sealed class MeshFilter : Component
{
    public static readonly Substitutable<MeshFilter, Mesh?> MeshState = new(static filter => ref filter.mesh, static filter => filter.ShowMesh());

    private Mesh? mesh;

    /// <summary>The mesh, which others may use too.</summary>
    [Saved("mesh"), ScriptMember, Overridable(State = nameof(MeshState))]
    public Mesh? SharedMesh
    {
        get => mesh;
        set => MeshState.Write(this, value);
    }

    /// <summary>A mesh for this object alone: a new one if it had none.</summary>
    [ScriptMember, AllowNull]
    public Mesh Mesh
    {
        get
        {
            if (MeshState.OwnValue(this) == null)
                SharedMesh = new Mesh { Name = "Instance" };
            return MeshState.OwnValue(this)!;
        }
        set => SharedMesh = value;
    }

    private void ShowMesh()
    {
        if (IsAttached)
            GetComponent<MeshRenderer>().OrNull()?.FollowMesh();
    }
}
