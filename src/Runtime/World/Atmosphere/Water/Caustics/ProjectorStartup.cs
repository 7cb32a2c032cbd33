using SrpEngine;

/// <summary>Draws the <see cref="Projector"/> on its object after the main camera's opaques, and plays a flipbook in its "_Texture".</summary>
public sealed class ProjectorStartup : Behaviour
{
    private static readonly int TextureId = Shader.Id("_Texture");

    /// <summary>At 0 the first frame stays.</summary>
    public float fps;

    public Texture2D?[] frames = [];

    private Projector? projector;
    private ProjectorEx? projectorEx;
    private int frameIndex;

    /// <summary>How much of the shown frame's time has passed, from 0 to 1.</summary>
    private float progress;

    protected override void OnEnable()
    {
        projector = GetComponent<Projector>();
        if (projector == null)
        {
            Log.Error("A ProjectorStartup needs a Projector on its object.", this);
            return;
        }
        projectorEx ??= new ProjectorEx(projector);
        Features.Instance.AddFeature(projectorEx, CameraTagFlag.MainCamera, PassEvent.AfterRenderingOpaques);
        progress = 0f;
        NextFrame();
    }

    protected override void OnDisable()
    {
        if (projectorEx is not null)
            Features.Instance.RemoveFeature(projectorEx);
    }

    protected override void OnFrame()
    {
        progress += Time.DeltaTime * MathF.Max(fps, 0f);
        if (progress < 1f)
            return;
        // A slow frame skips images instead of slowing the animation down.
        frameIndex += Maths.ToInt((progress - 1f) % Math.Max(frames.Length, 1));
        progress %= 1f;
        NextFrame();
    }

    private void NextFrame()
    {
        if (projector == null || projector.Material == null || frames.Length == 0)
            return;
        frameIndex %= frames.Length;
        projector.Material.SetTexture(TextureId, frames[frameIndex++]);
    }
}
