namespace Engine;

/// <summary>Graphics operations that need no command buffer.</summary>
public static class Graphics
{
    /// <summary>Swaps front and back faces for all draws, until it is switched off or the render call ends.</summary>
    public static bool InvertCulling
    {
        get => RenderStates.InvertCulling;
        set => RenderStates.InvertCulling = value;
    }

    /// <summary>Draws a full-screen pass now, a plain copy without a material. A null target is the camera's; it stays bound.</summary>
    public static void Blit(Texture? source, RenderTexture? target, Material? material = null, int pass = -1, PropertyBlock? values = null) =>
        DrawCalls.Blit(source, target != null ? target : TargetId.Camera, material != null ? material.State : null, pass, values?.Values);

    /// <summary>Copies one mip level of one slice on the GPU, see <see cref="TextureCopy"/>.</summary>
    public static bool CopyTexture(Texture source, int sourceSlice, int sourceMip, Texture destination, int destinationSlice, int destinationMip) =>
        new TextureCopy(source, sourceSlice, sourceMip, destination, destinationSlice, destinationMip).Run();

    /// <summary>
    /// Has all cameras draw a mesh once, the next time they render; it is culled, lit and sorted like a renderer. Bounds, in world space,
    /// replace the mesh's own.
    /// </summary>
    public static void DrawMesh(
        Mesh mesh, in Matrix4 localToWorld, Material material, int layer = 0, int subMesh = 0, PropertyBlock? values = null, Bounds? bounds = null)
    {
        if (mesh != null && material != null)
            QueuedMeshes.Add(new SubMeshDraw(mesh, subMesh, material), localToWorld, bounds ?? localToWorld.TransformBounds(mesh.Bounds), layer, values);
    }
}
