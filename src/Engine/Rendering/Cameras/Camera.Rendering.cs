namespace Engine;

// Rendering on demand, replacement shaders, and the callbacks around a camera's rendering.
public sealed partial class Camera
{
    // The behaviours that got the callback before culling, and so are owed the one after rendering.
    private readonly List<Behaviour> notified = [];

    internal List<(CameraEvent Event, CommandBuffer Commands)> CommandBuffers { get; } = [];

    /// <summary>The shader that all renderers are drawn with, or null.</summary>
    internal Shader? ReplacementShader { get; private set; }

    internal string ReplacementTag { get; private set; } = "";

    /// <summary>True between the callbacks before and after its rendering.</summary>
    internal bool IsRendering { get; private set; }

    /// <summary>Renders the camera now, even if it is disabled. It may be called from the callbacks of another camera.</summary>
    [ScriptMember]
    public void Render() => RenderLoop.RenderNow(this);

    /// <summary>Renders the camera now with a replacement shader; see <see cref="SetReplacementShader"/>.</summary>
    public void RenderWithShader(Shader? shader, string tag)
    {
        var (oldShader, oldTag) = (ReplacementShader, ReplacementTag);
        SetReplacementShader(shader, tag);
        Render();
        SetReplacementShader(oldShader, oldTag);
    }

    /// <summary>Draws every renderer with this shader instead of its own; the materials' values still apply.</summary>
    /// <param name="shader">The replacement; null ends replacing.</param>
    /// <param name="tag">
    /// Unless it is empty, each material is drawn with the technique that has the same value for this tag, and is skipped if there is none.
    /// </param>
    public void SetReplacementShader(Shader? shader, string tag) => (ReplacementShader, ReplacementTag) = (shader, tag);

    /// <summary>Has the built-in path run a buffer in every frame, after those added before it. The buffer may be recorded anew at any time.</summary>
    public void AddCommandBuffer(CameraEvent cameraEvent, CommandBuffer commands) => CommandBuffers.Add((cameraEvent, commands));

    public void RemoveCommandBuffer(CameraEvent cameraEvent, CommandBuffer commands) => CommandBuffers.Remove((cameraEvent, commands));

    /// <summary>Makes this the current camera and raises the callback before culling on its object.</summary>
    internal void BeginRendering()
    {
        Current = this;
        IsRendering = true;
        NamedTargets.BeginCamera();
        notified.Clear();
        GameObject.GetComponents(notified);
        for (var i = 0; i < notified.Count; i++)
        {
            if (notified[i].IsRunning)
                notified[i].Call(BeforeCull);
            else
                notified.RemoveAt(i--);
        }
        MarkTarget();
        if (!IsDestroyed)
            LodGroup.SelectLevels(this);
    }

    /// <summary>
    /// What is drawn leaves premultiplied colours. A background that has a colour but is translucent doesn't: the UI would add it to what is
    /// behind the texture.
    /// </summary>
    private void MarkTarget()
    {
        if (ClearMode is CameraClear.Sky or CameraClear.Color)
            TargetTexture.OrNull()?.IsPremultiplied = BackgroundColor is { A: >= 1f } or { R: 0f, G: 0f, B: 0f };
    }

    /// <summary>Raises the callback after rendering, also on behaviours that were disabled meanwhile, so that they can undo their changes.</summary>
    internal void EndRendering()
    {
        foreach (var behaviour in notified)
            behaviour.OrNull()?.Call(AfterRender);
        notified.Clear();
        NamedTargets.EndCamera();
        IsRendering = false;
        Current = null;
    }
}
