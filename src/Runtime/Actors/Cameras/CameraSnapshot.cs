using SrpEngine;

/// <summary>Freezes the main camera's view into a background image, usually blurred, and stops the camera while a full-screen UI is open.</summary>
[ScriptType]
public sealed class CameraSnapshot : Behaviour
{
    /// <summary>The number of frames that the camera still renders.</summary>
    [ScriptMember] public int stopRenderTime = 1;

    /// <summary>False takes one sharp snapshot, and then returns to true.</summary>
    [ScriptMember] public bool needBlur = true;

    /// <summary>Scripts keep this value here; the resolution is <see cref="rtSise"/>.</summary>
    [ScriptMember] public float screenScale = 1f;

    public float gaussianMaxRadius = 1.5f;
    public int iteration = 1;
    public RtDimensionSize rtSise = RtDimensionSize.Percent30;

    private const string BackgroundPath = "GameRoot/UILayer/SnapShotBackground";

    private readonly Grab grab = new();
    private QZBlur? blur;
    private Camera? camera;
    [OutlivesUse] private RawImage? snapshotImg;
    private RenderTexture? renderTexture;
    private bool isSnapShoting;

    /// <summary>The frames rendered since the snapshot was asked for.</summary>
    private int nextStopRender;

    /// <summary>Without the background object there is nothing to show instead of the scene, so the camera goes on.</summary>
    [ScriptMember]
    public void SnapShot()
    {
        if (isSnapShoting || camera == null)
            return;
        if (snapshotImg == null)
            snapshotImg = GameObject.Find(BackgroundPath).OrNull()?.GetOrAddComponent<RawImage>();
        if (snapshotImg == null)
        {
            Log.Warning($"No snapshot is taken, because there is no object \"{BackgroundPath}\".", this);
            return;
        }
        if (renderTexture == null)
            renderTexture = RenderTextures.GetTemporary(rtSise, 0, RenderTextures.GetRenderTextureFormat(ColorRtForamt.Default, isNeedAlpha: false));

        // The quality settings may keep the feature from running, and a pooled target holds anything.
        Graphics.Blit(Texture2D.Black, renderTexture);
        isSnapShoting = true;
        nextStopRender = 0;
        camera.Enabled = true;
        snapshotImg.Texture = renderTexture;
        snapshotImg.Enabled = true;
        blur!.SetOverrideDestRt(renderTexture);
        grab.SetOverrideDestRt(renderTexture);
        Features.Instance.AddFeature(needBlur ? blur : grab, CameraTagFlag.MainCamera, PassEvent.AfterRenderingTransparents, needBlur ? "UIBlur" : "UIGrab");
        needBlur = true;
    }

    /// <summary>Hides the snapshot and starts the camera again. The render target is kept for the next one.</summary>
    [ScriptMember]
    public void DelSnapShotImg()
    {
        if (isSnapShoting)
            EndSnapshot();
    }

    protected override void OnCreate()
    {
        camera = GetComponent<Camera>();
        blur = new QZBlur(GameObject.Tag);
        blur.SetValueAll(gaussianMaxRadius, iteration);
    }

    // Counting rendered frames, not updates, keeps the camera on for the frame that captures the snapshot, whenever it was asked for.
    protected override void OnAfterRender() => nextStopRender++;

    protected override void OnFrame()
    {
        if (!isSnapShoting || camera == null || stopRenderTime <= 0 || nextStopRender != stopRenderTime)
            return;
        camera.Enabled = false;
        nextStopRender++; // only once: a script may switch it on again
    }

    protected override void OnDestroy()
    {
        if (isSnapShoting)
            EndSnapshot();
        RenderTextures.ReleaseTemporary(renderTexture);
    }

    private void EndSnapshot()
    {
        isSnapShoting = false;
        camera.OrNull()?.Enabled = true;
        Features.Instance.RemoveFeature(blur!);
        Features.Instance.RemoveFeature(grab);
        if (snapshotImg == null)
            return;
        snapshotImg.Texture = null;
        snapshotImg.Enabled = false;
    }
}
