namespace Engine;

/// <summary>Draws the mesh of the <see cref="MeshFilter"/> beside it, each part with the material of the same place.</summary>
[Requires(typeof(MeshFilter))]
[ScriptType("Engine.MeshRenderer", OnDemand = true)]
public sealed class MeshRenderer : Renderer
{
    private readonly MeshSubscription subscription;

    public MeshRenderer() => subscription = new MeshSubscription(MarkParts);

    private Mesh? Mesh => GetComponent<MeshFilter>()?.SharedMesh;

    internal void FollowMesh()
    {
        subscription.Watch(IsRunning ? Mesh : null);
        MarkParts();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        FollowMesh();
    }

    protected override void OnDisable()
    {
        subscription.Watch(null);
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
