using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>Holds the mesh drawn by the mesh renderer on the same object.</summary>
[ScriptType("Engine.MeshFilter")]
public sealed class MeshFilter : Component
{
    public static readonly Substitutable<MeshFilter, Mesh?> MeshState = new(static filter => ref filter.mesh, static filter => filter.ShowMesh());

    private Mesh? mesh;

    /// <summary>What was last assigned to <see cref="Mesh"/>.</summary>
    private Mesh? assigned;

    /// <summary>The mesh, which others may use too.</summary>
    [Saved("mesh"), ScriptMember, Overridable(State = nameof(MeshState))]
    public Mesh? SharedMesh
    {
        get => mesh;
        set => MeshState.Write(this, value);
    }

    /// <summary>
    /// A mesh for this object alone, to be changed: on first access a copy of the shared one, or a new one if it had none. One that is
    /// assigned here is the object's own as it is. To measure a mesh, read <see cref="SharedMesh"/>: a copy costs memory, and is drawn in
    /// full detail at any distance.
    /// </summary>
    [ScriptMember, AllowNull]
    public Mesh Mesh
    {
        get
        {
            var own = MeshState.OwnValue(this);
            if (own == null)
                Mesh = own = new Mesh { Name = "Instance" };
            // What can't be read can't be changed either.
            else if (own.IsReadable && !ReferenceEquals(own, assigned) && !ReferenceEquals(own.Owner, this))
                SharedMesh = own = own.Copy(own.Name + " (Instance)", this);
            return own;
        }
        set
        {
            SharedMesh = value;
            assigned = MeshState.OwnValue(this);
        }
    }

    /// <summary>
    /// A clone gets a copy of its own if its original has one. What belongs to a prefab, or a script has built or assigned, may be the model
    /// for many, so clones share it until they access theirs.
    /// </summary>
    protected internal override void OnCloned(Component original)
    {
        if (!original.GameObject.IsInert && ReferenceEquals(mesh.OrNull()?.Owner, original))
            _ = Mesh;
    }

    private void ShowMesh()
    {
        if (IsAttached)
            GetComponent<MeshRenderer>().OrNull()?.FollowMesh();
    }
}
