/*
 * Runs the debug window, drawn either as a small movable icon or as a tabbed window. Init prepares
 * the tab bar and registers the pages; after that Update has to run in each frame, to save logged
 * errors and update the selected page, and OnGUI for each GUI event. Clicking the icon sets
 * IsExpanded, and the last tab clears it. The log page drives the icon: its counts choose the
 * caption, and its error callback can move the icon to the centre.
 */
using System.Numerics;

namespace Brennik;

/// <summary>The floating debug window: a draggable icon that warns of errors, and expands into tabbed pages.</summary>
[ScriptOpen]
public sealed partial class DebugRuntimeGUI
{
    private const int WindowId = 100;
    private const string Title = "调试窗口";
    private const string LogTips = "查看日志";
    private const string ErrorTips = "有报错！";

    private static readonly Rect DefaultIconRect = new(0f, 0f, 120f, 70f);
    private static readonly Rect DragRect = new(0f, 0f, float.MaxValue, 25f);

    private readonly DebugWindowTabbar debugWindowRoot = new();
    private readonly Action<int> drawWindow;
    private readonly Action<int> drawIcon;
    private Rect iconRect = DefaultIconRect;
    /// <summary>
    /// Kept between draws and rebuilt only when the severity changes; Text is null until the icon
    /// is first drawn.
    /// </summary>
    private (LogKind Severity, string? Text) iconCaption;

    /// <summary>
    /// Keeps one delegate for each draw method, as OnGUI would otherwise allocate a new one at each
    /// event.
    /// </summary>
    public DebugRuntimeGUI()
    {
        drawWindow = DrawWindow;
        drawIcon = DrawDebuggerWindowIcon;
    }

    public float WindowScale { get; set; } = 1f;

    /// <summary>Whether the full window is shown instead of the icon.</summary>
    public bool IsExpanded { get; set; }

    /// <summary>The expanded window before scaling: 1334 x 768, or the screen if that is smaller.</summary>
    public Rect WindowRect => new(0f, 0f, Math.Min(1334, Screen.Width), Math.Min(768, Screen.Height));

    internal static GuiOptions TabRow => new(Height: 40f) { MaxWidth = Screen.Width };

    internal ConsoleRuntimeWindow LogWindow { get; } = new();

    public void Init()
    {
        debugWindowRoot.Init();
        if (!RuntimeGUIMgr.Instance.IsGUIOpening())
            return;
        RegisterWindow("日志", LogWindow);
        // This must follow the tab bar's Init, which destroys the pages of an earlier Init and
        // with them this listener.
        LogWindow.SetErrorListener(SetIconPosToScreenCenter);
        RegisterWindow("其他/Lua控制台", new LuaConsoleGUI());
        RegisterWindow("其他/设置", new SettingWindow(this));
    }

    public void RegisterWindow(string name, IDebugWindow window)
    {
        debugWindowRoot.RegisterWindow(name, window);
        window.Init();
    }

    /// <summary>Expands the window on the page registered under a path.</summary>
    public void ShowPage(string path)
    {
        var bar = debugWindowRoot;
        // Each name selects a tab one level deeper: "其他/设置" opens the group, then its page. An
        // unknown name ends the descent, but the window still expands.
        foreach (var name in path.Split('/'))
            bar = bar is not null && bar.InternalSelectDebuggerWindow(name) ? bar.SelectWindow as DebugWindowTabbar : null;
        IsExpanded = true;
    }

    public void Destroy() => debugWindowRoot.Destroy();

    public void Update()
    {
        // Runs whichever page is selected, as it also renews the log's budget of writes for the
        // frame.
        LogWindow.Flush();
        debugWindowRoot.Update();
    }

    public void OnGUI()
    {
        // Put back at the end, so that the scale applies to this window only.
        var matrix = Gui.Matrix;
        Gui.Matrix = Matrix4.Scaling(new Vector3(WindowScale, WindowScale, 1f));
        if (IsExpanded)
        {
            Gui.Window(WindowId, WindowRect, drawWindow, Title);
        }
        else
        {
            iconRect = GuiLayout.Window(WindowId, iconRect, drawIcon, Title);
            FixDragIconPos();
        }
        Gui.Matrix = matrix;
    }

    public void SetIconPosToScreenCenter()
    {
        // An open window would cover it there.
        if (LogWindow.IsForceDebugPos() && RuntimeViewMgr.Instance.OpenedView is null)
            (iconRect.X, iconRect.Y) = ((Screen.Width - iconRect.Width) * 0.5f, (Screen.Height - iconRect.Height) * 0.5f);
    }

    /// <summary>Keeps the icon on the screen.</summary>
    public void FixDragIconPos()
    {
        // The lower bound is applied last: on a screen 100 wide, an icon of 120 gets at most -20
        // and then 0.
        iconRect.X = MathF.Max(MathF.Min(iconRect.X, Screen.Width - iconRect.Width), 0f);
        iconRect.Y = MathF.Max(MathF.Min(iconRect.Y, Screen.Height - iconRect.Height), 0f);
    }

    private void DrawDebuggerWindowIcon(int id)
    {
        Gui.DragWindow(DragRect);
        GuiLayout.Space(5f);
        var severity = LogWindow.ErrorCount > 0 ? LogKind.Error : LogWindow.WarningCount > 0 ? LogKind.Warning : LogKind.Info;
        if (iconCaption.Text is null || iconCaption.Severity != severity)
            iconCaption = (severity, ConsoleRuntimeWindow.Headline(severity, severity == LogKind.Error ? ErrorTips : LogTips));
        if (GuiLayout.Button(iconCaption.Text, new GuiOptions(120f, 40f)))
            IsExpanded = true;
    }

    private void DrawWindow(int id)
    {
        var names = debugWindowRoot.GetDebuggerWindowNames();
        var chosen = GuiLayout.Toolbar(debugWindowRoot.SelectIndex, [.. names, "关闭"], options: TabRow);
        // The close tab comes after the last page. Returning before Select keeps the current page
        // for the next opening.
        if (chosen >= names.Length)
        {
            IsExpanded = false;
            return;
        }
        debugWindowRoot.Select(chosen);
        debugWindowRoot.SelectWindow?.OnDraw();
    }
}
