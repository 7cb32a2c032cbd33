namespace SrpEngine;

/// <summary>A render feature that is an asset: listed in the pipeline asset, it registers itself as it says here.</summary>
public abstract class BaseScriptableRender : DataAsset, IFeature
{
    public CameraTagFlag cameraTagFlag = CameraTagFlag.MainCamera;
    public PassEvent passEvent = PassEvent.AfterRenderingOpaques;
    public bool isExecuteInEditMode;

    /// <summary>What the feature needs of its cameras.</summary>
    public AttributeFlag attributeFlag;

    /// <summary>Something has changed since the pipeline asset last registered the feature.</summary>
    [NotSaved]
    public bool isDirty = true;

    /// <summary>Registers the feature anew.</summary>
    public void Startup()
    {
        Features.Instance.RemoveFeature(this);
        Features.Instance.AddFeature(this, cameraTagFlag, passEvent, isExecuteInEditMode);
    }

    public void Stop() => Features.Instance.RemoveFeature(this);

    public virtual void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
    }

    public virtual void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
    }

    public virtual AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => attributeFlag;

    protected override void OnEnable() => isDirty = true;

    protected override void OnDisable() => Stop();
}
