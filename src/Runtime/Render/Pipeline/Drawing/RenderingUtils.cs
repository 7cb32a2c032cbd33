namespace SrpEngine;

/// <summary>Resources that the pipeline's passes share.</summary>
public static class RenderingUtils
{
    /// <summary>Covers the viewport when it is drawn with identity matrices.</summary>
    public static Mesh fullscreenMesh => BuiltInMeshes.FullScreen;
}
