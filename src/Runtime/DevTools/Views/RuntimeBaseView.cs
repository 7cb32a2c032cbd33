/*
 * Holds the open state of a developer window and draws its frame, while subclasses supply the
 * content. The constructor registers the view, after which RuntimeViewMgr opens and closes it by
 * name and passes on GUI passes and game events. OnGUI shows the window only while the view is
 * open, and DrawWindow puts the close button after the subclass's controls.
 */
namespace Brennik;

/// <summary>A named developer window, which registers itself with <see cref="RuntimeViewMgr"/>.</summary>
[ScriptOpen]
public abstract class RuntimeBaseView
{
    protected const float WindowWidth = 700f;

    /// <summary>Only one view is open at a time, so all share one window.</summary>
    private const int WindowsId = 0;

    private readonly string viewName;
    private readonly bool isHadCloseBtn;
    private readonly Action<int> drawWindow;
    private bool isOpening;

    protected RuntimeBaseView(string viewName, bool isHadCloseBtn = true)
    {
        this.viewName = viewName;
        this.isHadCloseBtn = isHadCloseBtn;
        // Kept in a field so that OnGUI doesn't allocate a delegate on each pass.
        drawWindow = DrawWindow;
        // Runs before the subclass's constructor body. A second view with the same name fails
        // here, as the registry refuses duplicates.
        RuntimeViewMgr.Instance.RegisterView(viewName, this);
    }

    public bool IsOpening() => isOpening;

    public void Open()
    {
        if (isOpening)
            return;
        // Set before the callback, which therefore sees the view as open and can't enter Open
        // again.
        isOpening = true;
        OpenCallback();
    }

    public void Close()
    {
        if (!isOpening)
            return;
        isOpening = false;
        CloseCallback();
    }

    public void OnGUI()
    {
        if (isOpening)
            Gui.Window(WindowsId, GetWindowRect(), drawWindow, viewName);
    }

    /// <summary>The window in screen pixels, a little below the centre.</summary>
    public virtual Rect GetWindowRect() => new((Screen.Width - WindowWidth) * 0.5f, (Screen.Height - 300f) * 0.5f, WindowWidth, 400f);

    public virtual void OnGameStop()
    {
    }

    public virtual void OnApplicationQuit()
    {
    }

    /// <summary>Draws the window's controls.</summary>
    protected abstract void OnReapintWindow(int windowid);

    protected virtual void OpenCallback()
    {
    }

    protected virtual void CloseCallback()
    {
    }

    private void DrawWindow(int id)
    {
        OnReapintWindow(id);
        if (!isHadCloseBtn)
            return;
        // Takes up the spare height, which pushes the button to the window's lower edge.
        GuiLayout.FlexibleSpace();
        if (GuiLayout.Button("关闭窗口", new GuiOptions { MinWidth = 0f, MinHeight = 32f, MaxHeight = 50f }))
            RuntimeViewMgr.Instance.CloseView(viewName);
    }
}
