using System.Numerics;

namespace Brennik;

/// <summary>Draws all visible blob shadows of one material as one mesh, which it rebuilds when one of them has changed.</summary>
[Requires(typeof(MeshRenderer)), CallbackOrder(FrameOrder.BlobShadowBatches)]
public sealed class SimpleShadowMesh : Behaviour
{
    private const int StartCapacity = 32;

    private readonly LinkedList<SimpleShadow> shadows = new();
    private Mesh? mesh;
    private Vector3[] vertices = [];
    private Vector2[] uvs = [];
    private int[] triangles = [];
    private int shadowCapacity;
    private bool dirty;

    public Material? ShadowMaterial
    {
        get => GetComponent<MeshRenderer>()!.SharedMaterial;
        set => GetComponent<MeshRenderer>()!.SharedMaterial = value;
    }

    public LinkedListNode<SimpleShadow> AddShadow(SimpleShadow shadow)
    {
        dirty = true;
        return shadows.AddLast(shadow);
    }

    public void RemoveShadow(LinkedListNode<SimpleShadow> node)
    {
        dirty = true;
        shadows.Remove(node);
    }

    /// <summary>Makes room for this many quads, at least doubling what there is.</summary>
    public void MakeSureMeshCapacity(int capacity)
    {
        if (shadowCapacity >= capacity)
            return;
        shadowCapacity = Math.Max(capacity, 2 * shadowCapacity);
        vertices = new Vector3[shadowCapacity * GroundQuads.VerticesPerQuad];
        uvs = new Vector2[vertices.Length];
        triangles = GroundQuads.CreateIndices(shadowCapacity);
    }

    protected override void OnCreate()
    {
        mesh = GetComponent<MeshFilter>()!.Mesh;
        mesh.Name = "Shadow Mesh";
        MakeSureMeshCapacity(StartCapacity);
        var renderer = GetComponent<MeshRenderer>()!;
        renderer.ShadowCasting = ShadowCasting.Off;
        renderer.ReceiveShadows = false;
        renderer.UseLightProbes = false;
    }

    protected override void OnLateFrame()
    {
        foreach (var shadow in shadows)
            dirty |= shadow.Dirty;
        if (dirty)
            Rebuild(mesh!);
    }

    protected override void OnDestroy() => Destroy(mesh);

    private void Rebuild(Mesh target)
    {
        dirty = false;
        MakeSureMeshCapacity(shadows.Count);
        var count = 0;
        foreach (var shadow in shadows)
        {
            if (shadow.Visible)
                shadow.UpdateShadowMesh(vertices, uvs, count++);
            shadow.Dirty = false;
        }

        target.Clear();
        target.SetVertices(GroundQuads.First(vertices, count));
        target.SetUv(0, GroundQuads.First(uvs, count));
        target.SetTriangles(triangles.AsSpan(0, count * GroundQuads.IndicesPerQuad), subMesh: 0);
        target.RecalculateBounds();
    }
}
