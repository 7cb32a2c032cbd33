using System.Numerics;

namespace Engine;

// The mesh as rays and bodies meet it. Sorting its triangles is done once, on another thread.
public sealed partial class Mesh
{
    private Task<TriangleTree>? surface;
    private int surfaceVersion = -1;
    private int shapeVersion;

    /// <summary>The triangles as they are now; empty if the mesh has dropped them before anybody asked.</summary>
    internal TriangleTree Surface
    {
        get
        {
            PrepareSurface();
            return surface!.GetAwaiter().GetResult();
        }
    }

    /// <summary>Begins the work, so that <see cref="Surface"/> is there when it is needed.</summary>
    internal void PrepareSurface()
    {
        if (surfaceVersion == shapeVersion)
            return;
        surfaceVersion = shapeVersion;
        if (!IsReadable)
            Log.Error($"The mesh '{Name}' can't be collided with: its data was dropped when it was uploaded.", this);
        var corners = Span<Vector3>(VertexChannel.Position).ToArray();
        var triangles = new List<int>();
        foreach (var part in subMeshes)
        {
            if (part.Topology != MeshTopology.Triangles || !IsReadable)
                continue;
            foreach (var index in indices.AsSpan(part.IndexStart, part.IndexCount))
                triangles.Add(index + part.BaseVertex);
        }
        surface = Task.Run(() => new TriangleTree(corners, triangles.ToArray()));
    }
}
