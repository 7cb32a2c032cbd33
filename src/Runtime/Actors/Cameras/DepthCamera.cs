/// <summary>Lets the <see cref="CameraDepthMgr"/> switch its camera's depth texture. When disabled, the camera keeps its mode.</summary>
public sealed class DepthCamera : Behaviour
{
    private bool isOn;
    private Camera? m_Camera;

    public void UpdateStatus() => m_Camera.OrNull()?.DepthTextureMode = isOn ? DepthTextureMode.Depth : DepthTextureMode.None;

    public void SetIsOpenDepth(bool isOn)
    {
        this.isOn = isOn;
        UpdateStatus();
    }

    protected override void OnCreate() => m_Camera = GetComponent<Camera>();

    protected override void OnEnable()
    {
        CameraDepthMgr.Instance.Add(this);
        SetIsOpenDepth(CameraDepthMgr.Instance.IsOpenCameraDepth);
    }

    protected override void OnDisable() => CameraDepthMgr.Instance.Remove(this);
}
