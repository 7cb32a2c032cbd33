namespace SrpEngine.SrpFeatures;

/// <summary>Holds the current sun body for the pipeline's day cycle and fog profiles.</summary>
public sealed class VolumLightSys : Singleton<VolumLightSys>
{
    public SrpSunObject? sunObject { get; private set; }

    public void Init(SrpSunObject? sun) => sunObject = sun;
}
