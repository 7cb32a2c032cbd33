namespace SrpEngine;

/// <summary>Holds the current sun body for the game's day cycle and fog profiles, apart from the pipeline's.</summary>
public sealed class VolumLightSys : Singleton<VolumLightSys>
{
    public QZSunObject? sunObject { get; private set; }

    public void Init(QZSunObject? sun) => sunObject = sun;
}
