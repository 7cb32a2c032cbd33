namespace Engine;

/// <summary>Draws the mesh of the <see cref="MeshFilter"/> beside it, each part with the material of the same place.</summary>
[Requires(typeof(MeshFilter))]
[ScriptType("Engine.MeshRenderer", OnDemand = true)]
public sealed class MeshRenderer : Renderer
{
    private Mesh? followed;

    private Mesh? Mesh => GetComponent<MeshFilter>()?.SharedMesh;

    internal void FollowMesh()
    {
        var mesh = IsRunning ? Mesh : null;
        if (!ReferenceEquals(mesh, followed))
        {
            followed?.Users.Remove(this);
            followed = mesh;
            mesh?.Users.Add(this);
        }
        MarkParts();
    }

    /// <summary>The mesh itself has changed its size or parts.</summary>
    internal void MeshChanged() => MarkParts();

    protected override void OnEnable()
    {
        base.OnEnable();
        FollowMesh();
    }

    protected override void OnDisable()
    {
        followed?.Users.Remove(this);
        followed = null;
        base.OnDisable();
    }

    private protected override Bounds WorldBounds() =>
        Mesh is { } mesh && mesh != null ? Transform.LocalToWorld.Box(mesh.Bounds) : new Bounds(Transform.Position, default);

    private protected override void CollectParts(List<DrawPart> parts)
    {
        var mesh = Mesh;
        if (mesh == null)
            return;
        var materials = MaterialList;
        // Without any materials all parts get the default one; otherwise those that are left over aren't drawn.
        var count = materials.Length == 0 ? mesh.SubMeshCount : Math.Min(mesh.SubMeshCount, materials.Length);
        for (var i = 0; i < count; i++)
        {
            var material = i < materials.Length ? materials[i] : null;
            parts.Add(new DrawPart(mesh, i, material != null ? material : DefaultMaterials.Surface));
        }
    }
}
