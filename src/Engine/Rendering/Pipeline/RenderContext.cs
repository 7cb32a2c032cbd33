using System.Numerics;

namespace Engine;

/// <summary>What a pipeline draws with. Every call runs at once, in order with the command buffers it is given.</summary>
public sealed partial class RenderContext
{
    private static readonly int CameraPositionId = Shader.Id("_WorldSpaceCameraPos");

    // A nested camera may draw while an outer draw list is being built.
    private readonly Stack<DrawList> freeLists = new();
    private readonly List<CullingResults> allResults = [];
    private int usedResults;

    /// <summary>Sets the camera's matrices for all shaders and makes its target the "camera target".</summary>
    public void SetCamera(Camera camera)
    {
        Targets.SetCamera(camera.Target, camera.PixelRect);
        ViewBlock.SetRange(camera.Near, camera.Far);
        ViewBlock.Set(camera.WorldToCamera, camera.Projection);
        SetCameraPosition(camera);
        ObjectBindings.SetDefaultLightmapDecode();
    }

    /// <summary>Culls renderers, lights and probes, and raises the will-render callback on the visible renderers' objects.</summary>
    public CullingResults Cull(in CullingParameters parameters)
    {
        if (usedResults == allResults.Count)
            allResults.Add(new CullingResults());
        var results = allResults[usedResults++];
        results.Find(parameters);
        foreach (var slot in results.Slots)
            RendererTable.MarkVisible(slot);
        WillRenderCallbacks.Raise(results);
        return results;
    }

    /// <summary>Draws the passes with the tags asked for, of all visible renderers that pass the filter.</summary>
    public void DrawRenderers(CullingResults results, in DrawSettings settings, in DrawFilter filter, DepthOverride? depth = null)
    {
        if ((settings.ObjectData & ObjectData.LightIndices) != 0)
            results.AssignLights(lightSource ?? results);
        var list = freeLists.TryPop(out var free) ? free : new DrawList();
        list.Draw(results, settings, filter, depth);
        freeLists.Push(list);
    }

    /// <summary>Draws the camera's or the scene's sky behind everything, with the view that is set now.</summary>
    public void DrawSky(Camera camera)
    {
        var sky = camera.Sky != null ? camera.Sky : SceneEnvironment.Sky;
        if (sky == null)
            return;
        // Sky shaders place themselves on the far plane. Others, such as the one that replaces a missing shader, need a box around the view.
        var record = InstanceBuffer.Append(Matrix4.FromTrs(camera.ViewPosition, Quaternion.Identity, new Vector3(camera.Far)));
        RenderStates.DrawOnFarPlane(true);
        DrawCalls.DrawPasses(BuiltInMeshes.Cube, sky.State, block: null, record);
        RenderStates.DrawOnFarPlane(false);
    }

    public void Execute(CommandBuffer commands) => commands.Execute();

    /// <summary>Flushes a camera's commands to the GPU.</summary>
    public void Submit() => GraphicsDevice.Gl.Flush();

    /// <summary>The culling results of this render call end with it.</summary>
    internal void EndCall()
    {
        usedResults = 0;
        lightSource = null;
    }

    private static void SetCameraPosition(Camera camera) => Shader.SetGlobalVector(CameraPositionId, new Vector4(camera.ViewPosition, 1f));
}
