namespace SrpEngine;

/// <summary>What the skies that draw a mesh share.</summary>
internal static class SkyMeshes
{
    /// <summary>An object's shared mesh; null if it has none.</summary>
    public static Mesh? Find(GameObject? dome) => dome.OrNull()?.GetComponent<MeshFilter>().OrNull()?.SharedMesh;

    /// <summary>Draws at once, without culling.</summary>
    public static void Draw(PipelineContext context, Mesh? mesh, Material? material)
    {
        if (mesh == null || material == null)
            return;
        var commands = CommandBuffer.Get("DrawSkybox");
        commands.DrawMesh(mesh, Matrix4.Identity, material);
        context.Run(commands);
    }

    /// <summary>Makes sure that a component's own material has this shader and texture; it is null while either is missing.</summary>
    public static void EnsureMaterial(ref Material? material, Shader? shader, Texture? texture)
    {
        if (material != null && material.Shader != shader)
            Discard(ref material);
        if (material == null && shader != null && texture != null)
            material = new Material(shader) { HideFlags = HideFlags.DontSave, MainTexture = texture };
    }

    public static void Discard<T>(ref T? owned) where T : EngineObject
    {
        if (owned != null)
            EngineObject.DestroyNow(owned);
        owned = null;
    }

    public static void UseHemisphere(GameObject dome)
    {
        var filter = dome.GetComponent<MeshFilter>().OrNull() ?? dome.AddComponent<MeshFilter>();
        filter.SharedMesh = QZProceduralMesh.hemisphere;
    }

    public static void FollowMainCamera(Transform dome)
    {
        if (Camera.Main.OrNull() is { } camera)
            dome.Position = camera.ViewPosition;
    }
}
