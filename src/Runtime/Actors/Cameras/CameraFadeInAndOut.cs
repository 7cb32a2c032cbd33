using SrpEngine;

/// <summary>
/// Fades the screen to black and back. It sits on a camera of its own that clears and draws nothing; whatever the cameras before
/// that one have drawn is faded.
/// </summary>
[ScriptType]
public sealed class CameraFadeInAndOut : Behaviour
{
    /// <summary>Gets the frame as "_MainTex" and <see cref="fadeProcess"/> as "_Process". Null stands for the fade to black.</summary>
    [ScriptMember] public Shader? shader;

    /// <summary>1 shows the frame, 0 hides it.</summary>
    [ScriptMember] public float fadeProcess = 1f;

    /// <summary>The seconds that each half of the fade takes.</summary>
    [ScriptMember] public float time = 1f;

    private static readonly int ProcessId = Shader.Id("_Process");
    private static readonly int SourceId = Shader.Id("_FadeSource");

    private Material? material;
    private Tween? tween;

    [ScriptMember] public static CameraFadeInAndOut? Instance { get => field.OrNull(); set; }

    private Camera? Camera => GetComponent<Camera>();

    /// <summary>Starts the fade, or starts it over.</summary>
    [ScriptMember]
    public void TriggerFade()
    {
        KillFadeTween();
        SetRunning(true);
        tween = Tweens.Run(value => fadeProcess = value, 1f, 0f, time, this)
            .SetEase(Ease.Linear).SetLoops(2, backAndForth: true).OnComplete(Reset);
    }

    /// <summary>Sets the fade's place in the order of cameras; later ones aren't faded.</summary>
    [ScriptMember] public void SetCameraDepth(float depth) => Camera.OrNull()?.Depth = depth;

    [ScriptMember]
    public void KillFadeTween()
    {
        tween?.Stop();
        tween = null;
        Reset();
    }

    protected override void OnCreate()
    {
        if (Instance == null || Instance.IsDying)
            Instance = this;
        else
            Log.Error("请不要重复实例化单例", this);
        Reset();
    }

    protected override void OnAfterRender()
    {
        if (!Enabled || Camera is not { } camera)
            return;
        if (material == null)
            material = new Material(shader != null ? shader : Shader.Find("Brennik/ScreenFade"));
        material.SetFloat(ProcessId, fadeProcess);
        var frame = RenderTarget.FrameSoFar;
        var commands = CommandBuffer.Get("ScreenFade");
        commands.AcquireTarget(SourceId, new RenderTextureDescriptor(camera.PixelWidth, camera.PixelHeight, RenderTextureFormat.DefaultHDR));
        commands.Blit(frame, TargetId.Named(SourceId));
        commands.Blit(TargetId.Named(SourceId), frame, material);
        commands.ReleaseTarget(SourceId);
        commands.Execute();
        CommandBuffer.Release(commands);
    }

    protected override void OnFreed() => KillFadeTween();

    protected override void OnDestroy() => Destroy(material);

    private void Reset()
    {
        fadeProcess = 1f;
        SetRunning(false);
    }

    private void SetRunning(bool isRunning)
    {
        Enabled = isRunning;
        Camera.OrNull()?.Enabled = isRunning;
    }
}
