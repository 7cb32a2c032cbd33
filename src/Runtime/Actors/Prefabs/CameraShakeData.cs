/// <summary>A camera shake started by an animation event.</summary>
[Saved]
public sealed class CameraShakeData
{
    public string CameraShakeBtnName = "";
    public string eventName = "";
    public int numberOfShakes = 2;
    public float distance = 0.05f;
    public float speed = 0.5f;
    public float delay = 0.2f;
    public float decay;
}
