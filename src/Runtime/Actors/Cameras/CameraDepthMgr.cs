using Brennik;

/// <summary>Counts the requests for a depth texture; every <see cref="DepthCamera"/> renders one while any is open.</summary>
public sealed class CameraDepthMgr : Singleton<CameraDepthMgr>
{
    private readonly HashSet<DepthCamera> depthCameraSet = [];

    /// <summary>Survives a restart, since requesters close their requests when they are destroyed, which is later.</summary>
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

    public void OnGameStop() => depthCameraSet.Clear();
}
