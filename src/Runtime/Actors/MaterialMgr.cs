namespace Brennik;

/// <summary>Will remember which materials renderers shared before they were changed; the root already tells it of start, frame and end.</summary>
public sealed class MaterialMgr : Singleton<MaterialMgr>
{
    public void OnGameStartup()
    {
    }

    public void Update()
    {
    }

    public void OnGameStop()
    {
    }
}
