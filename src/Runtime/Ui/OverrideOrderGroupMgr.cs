namespace Brennik;

/// <summary>Will keep what is drawn between UI canvases in order; the root already tells it of start and end.</summary>
public sealed class OverrideOrderGroupMgr : Singleton<OverrideOrderGroupMgr>
{
    public void OnGameStartup()
    {
    }

    public void OnGameStop()
    {
    }
}
