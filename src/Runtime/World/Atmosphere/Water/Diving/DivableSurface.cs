namespace SrpEngine.Terrain;

/// <summary>A water surface at the height of its object, which redraws the frame through a material while the main camera is below it.</summary>
/// <param name="featureName">The name of its quality setting; empty leaves that to the feature profile.</param>
public abstract class DivableSurface(string featureName) : Behaviour, IFeature, IFeatureTrigger
{
    private static readonly int waterID = Shader.Id("_UnderWaterHeight");

    public Material? material;

    /// <summary>The water's area as seen from above. Without it the pass never runs.</summary>
    public Collider? triggerCollider;

    public bool OnCheckTrigger(PipelineContext pipelineContext) =>
        triggerCollider != null
        && pipelineContext.camera.ViewPosition.Y < Transform.Position.Y
        && WaterArea.Contains(triggerCollider, pipelineContext.camera);

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.DepthMap | AttributeFlag.SingleInPassEvent;

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        PublishHeight();
        ScreenPass.Run(pipelineContext, "Under Water2", material, pass: 0);
    }

    protected override void OnEnable()
    {
        Features.Instance.AddFeature(this, CameraTagFlag.MainCamera, PassEvent.BeforeRenderingPostProcessing, featureName, isExecuteInEditMode: true, this);
        PublishHeight();
    }

    protected override void OnDisable() => Features.Instance.RemoveFeature(this);

    private void PublishHeight() => material.OrNull()?.SetFloat(waterID, Transform.Position.Y);
}
