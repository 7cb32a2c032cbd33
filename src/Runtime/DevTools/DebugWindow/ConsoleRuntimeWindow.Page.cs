using System.Numerics;

namespace Brennik;

// The console's page in the debug window.
public sealed partial class ConsoleRuntimeWindow
{
    /// <summary>The list shows only the start of a very long line; the detail view has all of it.</summary>
    private const int MaxCaptionLength = 300;

    private Vector2 logScrollPosition;
    private Vector2 stackScrollPosition;
    private DebugLogItem? selected;
    private bool lockScroll;
    private bool forceDebugPos = true;
    private bool infoFilter = true;
    private bool warningFilter = true;
    private bool errorFilter = true;

    public static Color32 GetLogStringColor(LogKind logType) => logType switch
    {
        LogKind.Error => new Color32(255, 0, 0, 255),
        LogKind.Warning => new Color32(255, 235, 4, 255),
        _ => Color32.White,
    };

    public static string GetLogString(DebugLogItem item)
    {
        var line = item.FirstRowMessage;
        return $"<color=#{Hex(item.LogType)}><size=18>{TimeOf(item)}{line[..Math.Min(line.Length, MaxCaptionLength)]}</size></color>";
    }

    /// <summary>Whether each error moves the debug window's icon to the centre of the screen.</summary>
    public bool IsForceDebugPos() => forceDebugPos;

    public void OnDraw()
    {
        DrawToolbar();
        DrawList();
        DrawDetail();
    }

    /// <summary>Large bold rich text in a severity's colour.</summary>
    internal static string Headline(LogKind severity, string text) => $"<color=#{Hex(severity)}><b><size=18>{text}</size></b></color>";

    private static string Hex(LogKind severity)
    {
        var color = GetLogStringColor(severity);
        return $"{color.R:x2}{color.G:x2}{color.B:x2}{color.A:x2}";
    }

    private void DrawToolbar()
    {
        GuiOptions narrow = new(Width: 100f), wide = new(Width: 200f), toggle = new() { MinWidth = 90f };
        GuiLayout.BeginHorizontal();
        if (GuiLayout.Button("Clear All", narrow))
            Clear();
        if (GuiLayout.Button("Save", narrow))
            Write();
        if (GuiLayout.Button("Open Log File", wide))
            DebugLogWriter.OpenFile();
        if (GuiLayout.Button("Open Folder", wide))
            DebugLogWriter.OpenFileFolder();
        lockScroll = GuiLayout.Toggle(lockScroll, "Lock Scroll", toggle);
        forceDebugPos = GuiLayout.Toggle(forceDebugPos, $"ForceDebugPos ({ErrorCount})", toggle);
        GuiLayout.FlexibleSpace();
        infoFilter = GuiLayout.Toggle(infoFilter, $"Info ({InfoCount})", toggle);
        warningFilter = GuiLayout.Toggle(warningFilter, $"Warning ({WarningCount})", toggle);
        errorFilter = GuiLayout.Toggle(errorFilter, $"Error ({ErrorCount})", toggle);
        GuiLayout.EndHorizontal();
    }

    private void DrawList()
    {
        GuiLayout.BeginVertical(Gui.Skin.Box);
        logScrollPosition = GuiLayout.BeginScrollView(lockScroll ? GuiLayout.ScrollEnd : logScrollPosition);
        DebugLogItem? chosen = null;
        foreach (var item in logs)
        {
            var isShown = item.LogType switch { LogKind.Error => errorFilter, LogKind.Warning => warningFilter, _ => infoFilter };
            if (!isShown || !GuiLayout.Toggle(item == selected, item.Caption ??= GetLogString(item)))
                continue;

            // The old selection still reads as on in the pass in which another entry is clicked.
            if (chosen is null || item != selected)
                chosen = item;
        }
        if (chosen != selected)
            stackScrollPosition = Vector2.Zero;
        selected = chosen;
        GuiLayout.EndScrollView();
        GuiLayout.EndVertical();
    }

    private void DrawDetail()
    {
        GuiLayout.BeginVertical(Gui.Skin.Box);
        stackScrollPosition = GuiLayout.BeginScrollView(stackScrollPosition, options: new GuiOptions(Height: 300f));
        if (selected is not null)
        {
            GuiLayout.BeginHorizontal();
            GuiLayout.Label(Headline(selected.LogType, selected.LogMessage));
            if (GuiLayout.Button("复制", new GuiOptions(60f, 30f)))
                Clipboard.Text = $"{selected.LogMessage}\n\n{selected.StackTrack}";
            GuiLayout.EndHorizontal();
            GuiLayout.Label($"<size=18>{selected.StackTrack}</size>");
        }
        GuiLayout.EndScrollView();
        GuiLayout.EndVertical();
    }
}
