namespace Engine;

/// <summary>Draws the mesh of the <see cref="MeshFilter"/> on its object, each sub-mesh with the material of the same index.</summary>
[Requires(typeof(MeshFilter))]
[ScriptType("Engine.MeshRenderer", OnDemand = true)]
public sealed class MeshRenderer : Renderer
{
    private readonly MeshSubscription subscription;

    public MeshRenderer() => subscription = new MeshSubscription(MarkDrawsDirty);

    private Mesh? Mesh => GetComponent<MeshFilter>().OrNull()?.SharedMesh;

    internal void FollowMesh()
    {
        subscription.Watch(IsRunning ? Mesh : null);
        MarkDrawsDirty();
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
        Mesh is { } mesh && mesh != null ? Transform.LocalToWorld.TransformBounds(mesh.Bounds) : new Bounds(Transform.Position, default);

    private protected override void CollectDraws(List<SubMeshDraw> draws)
    {
        var mesh = Mesh;
        if (mesh != null)
            CollectSubMeshes(mesh, draws);
    }
}
