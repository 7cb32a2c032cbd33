namespace SrpEngine;

/// <summary>A feature's registration for one pass event.</summary>
internal sealed class FeatureItem(IFeature feature, Camera? camera, CameraTagFlag cameraTagFlag, PassEvent passEvent, string? featureName, bool isExecuteInEditMode, IFeatureTrigger? featureTrigger)
{
    // Also true for a registration by kinds while there is no main camera.
    private readonly bool isMainCamera = camera == Cameras.mainCamera;

    private bool hasCheckedProfile;

    public IFeature Feature { get; } = feature;

    public Type FeatureType { get; } = feature.GetType();

    public PassEvent PassEvent { get; } = passEvent;

    /// <summary>The name of the feature's profiler samples.</summary>
    public string ProfilingName => FeatureType.Name;

    /// <summary>Set when it was removed during the frame; it is dropped at the end of the frame.</summary>
    public bool IsPendingRemoval { get; set; }

    /// <summary>Whether the settings let the feature run in the step before.</summary>
    public bool WasOpen { get; set; }

    /// <summary>Whether the feature runs for the camera that is drawn.</summary>
    public bool IsExecuteInPass(PipelineContext context) => IsVisitCamera(context) && IsQualityOpen(context) && IsTrigger(context);

    public bool IsVisitCamera(PipelineContext context) =>
        (camera != null && camera == context.camera)
        || (isMainCamera && context.isMainCamera)
        || (isExecuteInEditMode && context.isEditModeCamera)
        || (cameraTagFlag & (CameraTagFlag)(1 << (int)context.cameraTag)) != 0;

    /// <summary>Whether the settings let the feature run at all: those of its name if it has one, else those of its class.</summary>
    public bool IsQualityOpen(PipelineContext context) => string.IsNullOrEmpty(featureName)
        ? IsEnabledIn(context.srpFeaturesSettings)
        : context.featuresSetting.IsQualityEnable(featureName);

    /// <summary>A trigger that throws keeps its feature from running.</summary>
    public bool IsTrigger(PipelineContext context)
    {
        try
        {
            return featureTrigger is null || featureTrigger.OnCheckTrigger(context);
        }
        catch (Exception e)
        {
            Log.Exception(e);
            return false;
        }
    }

    /// <summary>What the feature needs of the camera; nothing if it throws.</summary>
    public AttributeFlag GetAttributeFlag(PipelineContext context)
    {
        try
        {
            return Feature.GetAttributeFlag(context);
        }
        catch (Exception e)
        {
            Log.Exception(e);
            return AttributeFlag.None;
        }
    }

    // An inactive entry is a decision, but a missing one is usually an oversight.
    private bool IsEnabledIn(SrpFeaturesProfile profile)
    {
        if (!hasCheckedProfile && !profile.HasEntryFor(FeatureType))
            Log.Warning($"The render feature {FeatureType.FullName} doesn't run: the pipeline asset's srpFeaturesSetting has no entry for it.");
        hasCheckedProfile = true;
        return profile.IsQualityEnable(FeatureType);
    }
}
