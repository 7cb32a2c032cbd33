namespace Brennik;

/// <summary>A row of tabs over pages of the debug window. A page may be another tab bar.</summary>
public sealed class DebugWindowTabbar : IDebugWindow
{
    private readonly List<(string Name, IDebugWindow Window)> debugWindows = [];
    private string[] debuggerWindowNames = [];
    private bool isVaild;

    public int SelectIndex { get; set; }

    /// <summary>The selected page; null if there is none.</summary>
    public IDebugWindow? SelectWindow => isVaild && SelectIndex < debugWindows.Count ? debugWindows[SelectIndex].Window : null;

    public void Init()
    {
        Destroy();
        isVaild = true;
    }

    public void Destroy()
    {
        isVaild = false;
        foreach (var (_, window) in debugWindows)
            Events.Try(window.Destroy);
        debugWindows.Clear();
        debuggerWindowNames = [];
        SelectIndex = 0;
    }

    /// <summary>Adds a page; "group/page" puts it into a nested tab bar.</summary>
    /// <exception cref="ArgumentException">The name is empty or taken.</exception>
    public void RegisterWindow(string name, IDebugWindow window)
    {
        if (!isVaild)
        {
            Log.Error("[DebugWindowTabbar] is invalid.");
            return;
        }
        if (string.IsNullOrEmpty(name))
            throw new ArgumentException("name is invalid.");
        var slash = name.IndexOf('/');
        if (slash < 0 || slash == name.Length - 1)
        {
            Add(name, window);
            return;
        }
        if (InternalGetDebuggerWindow(name[..slash]) is not DebugWindowTabbar group)
        {
            Add(name[..slash], group = new DebugWindowTabbar());
            group.Init();
        }
        group.RegisterWindow(name[(slash + 1)..], window);
    }

    public string[] GetDebuggerWindowNames() => debuggerWindowNames;

    public void RefreshDebuggerWindowNames() => debuggerWindowNames = [.. debugWindows.Select(static entry => entry.Name)];

    public IDebugWindow? InternalGetDebuggerWindow(string name) => debugWindows.Find(entry => entry.Name == name).Window;

    /// <returns>False if there is no such entry.</returns>
    public bool InternalSelectDebuggerWindow(string name)
    {
        var index = Array.IndexOf(debuggerWindowNames, name);
        if (index >= 0)
            Select(index);
        return index >= 0;
    }

    /// <summary>Selects an entry and notifies the old and the new page.</summary>
    public void Select(int index)
    {
        if (index == SelectIndex)
            return;
        SelectWindow?.OnLeave();
        SelectIndex = index;
        SelectWindow?.OnEnter();
    }

    /// <summary>Draws this bar's row of tabs and the selected page.</summary>
    public void OnDraw()
    {
        Select(GuiLayout.Toolbar(SelectIndex, debuggerWindowNames, options: DebugRuntimeGUI.TabRow));
        SelectWindow?.OnDraw();
    }

    public void Update() => SelectWindow?.Update();

    private void Add(string name, IDebugWindow window)
    {
        if (InternalGetDebuggerWindow(name) is not null)
            throw new ArgumentException("重复注册窗口！ " + name);
        debugWindows.Add((name, window));
        RefreshDebuggerWindowNames();
    }
}
