/// <summary>A change of the field of view started by an animation event.</summary>
[Saved]
public sealed class CameraFOV
{
    public string fovEventName = "";
    public float fovDelay;
    public float fovFiledOfView;
    public float duration;
}
