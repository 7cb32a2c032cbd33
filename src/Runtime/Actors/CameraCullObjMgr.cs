namespace Brennik;

/// <summary>Will hide objects far from the camera; the root already tells it when the game ends.</summary>
public sealed class CameraCullObjMgr : Singleton<CameraCullObjMgr>
{
    public void OnGameStop()
    {
    }
}
