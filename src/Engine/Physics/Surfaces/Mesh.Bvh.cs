using System.Numerics;

namespace Engine;

// The mesh's BVH for collision queries. It is built once, on a worker thread.
public sealed partial class Mesh
{
    /// <summary>Shared with copies, until the triangles of one of them change.</summary>
    private SharedBvh? bvh;

    /// <summary>The triangles as they are now; empty if the mesh has dropped them before anybody asked.</summary>
    internal TriangleBvh Bvh
    {
        get
        {
            StartBvhBuild();
            return bvh!.Build!.GetAwaiter().GetResult();
        }
    }

    /// <summary>Begins the work, so that <see cref="Bvh"/> is there when it is needed.</summary>
    internal void StartBvhBuild()
    {
        if (bvh?.Build is not null)
            return;
        // Copies may still have the data that this one has dropped.
        if (bvh is null || !IsReadable)
            bvh = new SharedBvh();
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
        bvh.Build = Task.Run(() => new TriangleBvh(vertices, triangles.ToArray()));
    }

    private sealed class SharedBvh
    {
        public Task<TriangleBvh>? Build { get; set; }
    }
}
