using Brennik;

/// <summary>A sound played by an animation event.</summary>
[Saved]
public sealed class TriggerSound
{
    public string soundEventName = "";
    public float soundDelay;
    public AssetID soundAudioAsset = new();
    public string soundAudioGoName = "";
    public string soundBtnName = "";
    public bool soundIsMainRole;
}
