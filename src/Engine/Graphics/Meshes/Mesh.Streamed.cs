namespace Engine;

// Meshes without vertices of their own: a callback writes them straight into GPU memory for each draw.
public sealed partial class Mesh
{
    private Func<uint>? streamVertices;

    /// <param name="streamVertices">Writes the vertices for the current view and returns their vertex array, with 32-bit indices.</param>
    internal static Mesh Streamed(Func<uint> streamVertices)
    {
        var mesh = new Mesh { Name = "Streamed", HideFlags = HideFlags.DontUnload, streamVertices = streamVertices, hasWideIndices = true };
        mesh.subMeshes.Add(new SubMesh(0, 0));
        return mesh;
    }

    internal void SetStreamedIndexCount(int count) => subMeshes[0] = new SubMesh(0, count);
}
