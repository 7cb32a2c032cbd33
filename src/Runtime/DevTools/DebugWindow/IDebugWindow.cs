namespace Brennik;

/// <summary>A page of the debug window.</summary>
public interface IDebugWindow
{
    /// <summary>Called when the page is registered.</summary>
    void Init();

    /// <summary>Called when the debug window is torn down.</summary>
    void Destroy()
    {
    }

    /// <summary>Called when the page's tab becomes selected.</summary>
    void OnEnter()
    {
    }

    void OnLeave()
    {
    }

    /// <summary>Called for each GUI event while the page is selected.</summary>
    void OnDraw();

    /// <summary>Called in each frame while the page is selected.</summary>
    void Update()
    {
    }
}
