namespace SrpEngine;

/// <summary>
/// The last step of a camera: blends its volumes and runs the post effects that they switch on, in a fixed order. The built-in path has two sets
/// of its own, the layer post stack and the image effects, since scenes and scripts of existing games use both.
/// </summary>
public sealed class PostProcessing : IExecute
{
    private readonly UberData uberData = new();
    private readonly IExecute[] executeList;

    public PostProcessing()
    {
        colorLutPost = new ColorLutPost(uberData);
        executeList =
        [
            new DepthOfFieldPost(),
            new BloomPost(uberData),
            new AmbientOcclusionPost(),
            colorLutPost,
            new DistortionPost(uberData),
            new RadiaBlurPost(),
            new MotionBlurPost(),
            new UberPost(uberData),
        ];
    }

    internal ColorLutPost colorLutPost { get; }

    /// <summary>The first component of this class in the camera volume's own profile, or null.</summary>
    public static T? GetProfileComponent<T>(Camera? camera) where T : VolumeComponent =>
        camera.OrNull()?.GetComponent<Volume>().OrNull()?.Profile.Get<T>();

    /// <summary>True if the settings allow post effects for this kind of camera and the camera has a running volume.</summary>
    public bool IsOpen(PipelineContext pipelineContext)
    {
        if (!pipelineContext.postProcessing.IsOpenPostProcessing(pipelineContext))
            return false;
        var camera = GetVolumeCamera(pipelineContext);
        return camera != null && camera.GetComponent<Volume>() is { IsActiveAndEnabled: true };
    }

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext)
    {
        var flags = AttributeFlag.None;
        if (!IsOpen(pipelineContext))
            return flags;
        BlendVolumes(GetVolumeCamera(pipelineContext)!);
        foreach (var pass in executeList)
        {
            if (pass is IPost post && post.IsOpening(pipelineContext))
                flags |= post.GetAttributeFlag(pipelineContext);
        }
        return flags;
    }

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep != ProcessStep.CamerRender)
        {
            foreach (var pass in executeList)
                pass.Execute(processStep, pipelineContext);
            return;
        }
        Features.Instance.Execute(PassEvent.BeforeRenderingPostProcessing, pipelineContext);
        if (IsOpen(pipelineContext))
            RunPosts(pipelineContext);
        Features.Instance.Execute(PassEvent.AfterRenderingPostProcessing, pipelineContext);
    }

    private static Camera? GetVolumeCamera(PipelineContext context) => context.isEditModeCamera ? Cameras.mainCamera : context.camera;

    private static void BlendVolumes(Camera camera) => Volumes.Update(camera.Transform, 1u << camera.GameObject.Layer);

    /// <summary>An effect that was switched on after the frame began has to wait for the next one to get its textures.</summary>
    private static bool HasInputs(IPost post, PipelineContext context)
    {
        var needs = post.GetAttributeFlag(context);
        return (context.curCameraAtrributeFlag & needs) == needs;
    }

    private void RunPosts(PipelineContext context)
    {
        uberData.Clear();
        BlendVolumes(context.camera);
        foreach (var pass in executeList)
        {
            if (pass is not IPost post || (post.IsOpening(context) && HasInputs(post, context)))
                context.TryRun(pass, static (pass, context) => pass.Execute(ProcessStep.CamerRender, context));
        }
    }
}
