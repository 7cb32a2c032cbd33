namespace Brennik;

/// <summary>Will know the cameras that need depth; the root already tells it when the game ends.</summary>
public sealed class CameraDepthMgr : Singleton<CameraDepthMgr>
{
    public void OnGameStop()
    {
    }
}
