using System.Numerics;

namespace Engine;

// The mesh's BVH for collision queries. It is built once, on a worker thread.
public sealed partial class Mesh
{
    private Task<TriangleBvh>? bvh;
    private int bvhVersion = -1;
    private int shapeVersion;

    /// <summary>The triangles as they are now; empty if the mesh has dropped them before anybody asked.</summary>
    internal TriangleBvh Bvh
    {
        get
        {
            StartBvhBuild();
            return bvh!.GetAwaiter().GetResult();
        }
    }

    /// <summary>Begins the work, so that <see cref="Bvh"/> is there when it is needed.</summary>
    internal void StartBvhBuild()
    {
        if (bvhVersion == shapeVersion)
            return;
        bvhVersion = shapeVersion;
        if (!IsReadable)
            Log.Error($"The mesh '{Name}' can't be collided with: its data was dropped when it was uploaded.", this);
        var vertices = Span<Vector3>(VertexChannel.Position).ToArray();
        var triangles = new List<int>();
        foreach (var part in subMeshes)
        {
            if (part.Topology != MeshTopology.Triangles || !IsReadable)
                continue;
            foreach (var index in indices.AsSpan(part.IndexStart, part.IndexCount))
                triangles.Add(index + part.BaseVertex);
        }
        bvh = Task.Run(() => new TriangleBvh(vertices, triangles.ToArray()));
    }
}
