using System.Numerics;

namespace SrpEngine;

public static class RenderingUtils
{
    /// <summary>Covers the viewport when it is drawn with identity matrices.</summary>
    public static Mesh fullscreenMesh { get => field != null ? field : field = MakeFullscreenMesh(); } = null!;

    private static Mesh MakeFullscreenMesh()
    {
        var mesh = new Mesh { Name = "Fullscreen Quad", HideFlags = HideFlags.DontUnload };
        mesh.SetVertices([new Vector3(-1f, -1f, 0f), new Vector3(-1f, 1f, 0f), new Vector3(1f, -1f, 0f), new Vector3(1f, 1f, 0f)]);
        mesh.SetUv(0, [new Vector2(0f, 0f), new Vector2(0f, 1f), new Vector2(1f, 0f), new Vector2(1f, 1f)]);
        mesh.SetTriangles([0, 1, 2, 2, 1, 3], 0);
        mesh.Upload(keepReadable: false);
        return mesh;
    }
}
