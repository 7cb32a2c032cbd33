namespace SrpEngine;

/// <summary>
/// The registry of render features. What is added or removed while features run takes effect at the end of the frame.
/// </summary>
[OutlivesRestart]
public sealed partial class Features : Singleton<Features>, IRenderModule
{
    /// <summary>What draws the sky in place of the scene's own; null while nothing does.</summary>
    public static readonly Overridable<ISkybox?> SkyboxState =
        new(static () => Instance.overrideSkybox, static skybox => Instance.overrideSkybox = skybox);

    private readonly List<FeatureItem> linkList = [];
    private readonly List<FeatureItem> waitAddLinkList = [];
    private ISkybox? overrideSkybox;

    // A feature may draw another camera, whose features run inside its own run.
    private int runs;

    private bool isFeaturesExecuing => runs > 0;

    public void Dispose()
    {
        linkList.Clear();
        waitAddLinkList.Clear();
    }

    /// <summary>Registers a feature for kinds of cameras; the settings of its class decide whether it runs.</summary>
    public void AddFeature(IFeature feature, CameraTagFlag cameraTagFlag, PassEvent passEvent, bool isExecuteInEditMode = false, IFeatureTrigger? featureTrigger = null) =>
        Add(feature, null, cameraTagFlag, passEvent, null, isExecuteInEditMode, featureTrigger);

    /// <summary>Registers a feature for kinds of cameras; the settings of this name decide whether it runs.</summary>
    public void AddFeature(IFeature feature, CameraTagFlag cameraTagFlag, PassEvent passEvent, string featureName, bool isExecuteInEditMode = false, IFeatureTrigger? featureTrigger = null) =>
        Add(feature, null, cameraTagFlag, passEvent, featureName, isExecuteInEditMode, featureTrigger);

    /// <summary>Registers a feature for one camera; the settings of its class decide whether it runs.</summary>
    public void AddFeature(IFeature feature, Camera? camera, PassEvent passEvent, bool isExecuteInEditMode = false, IFeatureTrigger? featureTrigger = null) =>
        AddFeature(feature, camera, passEvent, "", isExecuteInEditMode, featureTrigger);

    /// <summary>Registers a feature for one camera; the settings of this name decide whether it runs.</summary>
    public void AddFeature(IFeature feature, Camera? camera, PassEvent passEvent, string featureName, bool isExecuteInEditMode = false, IFeatureTrigger? featureTrigger = null)
    {
        if (camera == null)
            Log.Error("[Features] camera 不存在，考虑改用带CameraTagFlag 参数的AddFeature接口");
        else
            Add(feature, camera, CameraTagFlag.None, passEvent, featureName, isExecuteInEditMode, featureTrigger);
    }

    /// <summary>Takes a feature out of all pass events.</summary>
    public void RemoveFeature(IFeature feature)
    {
        bool IsOf(FeatureItem item) => ReferenceEquals(item.Feature, feature);
        waitAddLinkList.RemoveAll(IsOf);
        if (!isFeaturesExecuing)
            linkList.RemoveAll(IsOf);
        foreach (var item in linkList)
            item.IsPendingRemoval |= IsOf(item);
    }

    /// <summary>Sets what draws the sky while no component of the scene does; null leaves that to the scene's own sky.</summary>
    public void SetOverrideSkybox(ISkybox? skybox) => SkyboxState.Write(skybox);

    public ISkybox? GetOVerrideSkybox() => overrideSkybox;

    private void Add(IFeature? feature, Camera? camera, CameraTagFlag cameraTagFlag, PassEvent passEvent, string? featureName, bool isExecuteInEditMode, IFeatureTrigger? featureTrigger)
    {
        if (feature is null)
        {
            Log.Error("[Features] AddFeature，feauter is null");
            return;
        }
        if (linkList.Concat(waitAddLinkList).Any(item => item.PassEvent == passEvent && ReferenceEquals(item.Feature, feature) && !item.IsPendingRemoval))
        {
            Log.Error("[Features] AddFeature，不允许重复添加Feature到同个pass中");
            return;
        }
        // While the old registration still runs, the new one waits too, or the feature would run twice.
        var waits = isFeaturesExecuing || linkList.Exists(item => item.IsPendingRemoval && ReferenceEquals(item.Feature, feature));
        (waits ? waitAddLinkList : linkList).Add(
            new FeatureItem(feature, camera, cameraTagFlag, passEvent, featureName, isExecuteInEditMode, featureTrigger));
    }
}
