using Brennik;

/// <summary>Counts the requests for a depth texture; every <see cref="DepthCamera"/> renders one while any is open.</summary>
[OutlivesRestart]
public sealed class CameraDepthMgr : Singleton<CameraDepthMgr>
{
    private readonly HashSet<DepthCamera> depthCameraSet = [];

    private int count;

    public bool IsOpenCameraDepth => count > 0;

    public void OpenCameraDepth()
    {
        count++;
        UpdateStatus();
    }

    public void CloseCameraDepth()
    {
        count--;
        UpdateStatus();
    }

    public void UpdateStatus() => NotifyCamera(IsOpenCameraDepth);

    public void Add(DepthCamera camera) => depthCameraSet.Add(camera);

    public void Remove(DepthCamera camera) => depthCameraSet.Remove(camera);

    public void NotifyCamera(bool isOn)
    {
        foreach (var camera in depthCameraSet)
            camera.SetIsOpenDepth(isOn);
    }
}
