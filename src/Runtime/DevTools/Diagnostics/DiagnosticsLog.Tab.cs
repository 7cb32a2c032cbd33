/*
 * Draws the log tab from top to bottom: toolbar, entry count, then the newest rows in a scroll
 * view. DrawToolbar comes first because it may clear the lists or call UpdateFilter, and the count
 * and rows read the result through filteredList and Shown. Tints go through the shared Gui.Color,
 * so each helper that sets it puts white back.
 */
using System.Numerics;

namespace Brennik;

// The log's tab in the workbench.
public sealed partial class DiagnosticsLog
{
    private static readonly Color ErrorColor = new(1f, 0f, 0f);
    private static readonly Color WarningColor = new(1f, 235f / 255f, 4f / 255f);
    private static readonly Color InfoIconColor = new(0f, 1f, 1f);

    private Vector2 scrollPosition;

    /// <summary>A white disc, which is tinted by severity.</summary>
    [OutlivesRestart] private static Texture2D Icon => field != null ? field : field = TextureMaker.Dot(64, Color.White, Color.White with { A = 0f });

    public void DrawTab()
    {
        DrawToolbar();
        GuiLayout.Label(filteredList is null ? $"Total {logsList.Count} logs" : $"Find {filteredList.Count} matching logs", new GuiOptions(Height: 20f));
        GuiLayout.Space(5f);
        scrollPosition = GuiLayout.BeginScrollView(scrollPosition, Gui.Skin.TextArea);
        // Starts showLimit entries before the end: with 1000 shown entries and a limit of 200, i
        // runs from 800 to 999. Math.Max starts shorter lists at 0.
        for (var i = Math.Max(0, Shown.Count - showLimit); i < Shown.Count; i++)
            DrawEntry(Shown[i], i % 2 == 0 ? DiagnosticsSkin.LogItemEvenLine : DiagnosticsSkin.LogItemOddLine);
        GuiLayout.FlexibleSpace();
        GuiLayout.EndScrollView();
        GuiLayout.Space(10f);
    }

    private static void DrawEntry(Log entry, GuiStyle rowStyle)
    {
        var color = entry.IsError ? ErrorColor : entry.Type == LogKind.Warning ? WarningColor : Color.White;
        GuiLayout.BeginHorizontal(rowStyle);
        // White text marks an entry that is neither error nor warning; only its icon turns cyan.
        Gui.Color = color == Color.White ? InfoIconColor : color;
        GuiLayout.Image(Icon, DiagnosticsSkin.LogIcon);
        Gui.Color = color;
        GuiLayout.Label(entry.Caption);
        if (entry.StackTrace.Length > 0)
            GuiLayout.Label(entry.StackTrace);
        Gui.Color = Color.White;
        GuiLayout.EndHorizontal();
    }

    private static bool SeverityToggle(bool value, string caption, Color tint)
    {
        // The tint must be undone after the toggle, or the controls drawn next would take it too.
        Gui.Color = tint;
        value = GuiLayout.Toggle(value, caption, DiagnosticsSkin.BenchToggle, new GuiOptions(Width: 80f));
        Gui.Color = Color.White;
        return value;
    }

    private void DrawToolbar()
    {
        var before = (filter, showError, showWarning, showInfo);
        GuiLayout.BeginHorizontal();
        if (GuiLayout.Button("Clear", DiagnosticsSkin.BenchButton, new GuiOptions(Width: 60f)))
        {
            logsList.Clear();
            // The snapshot holds its own references, so clearing logsList alone would leave the
            // filtered rows on screen.
            filteredList?.Clear();
        }
        filter = GuiLayout.TextField(filter, new GuiOptions(Height: 20f));
        showError = SeverityToggle(showError, "Error", new Color(0.75f, 0.5f, 0.5f));
        showWarning = SeverityToggle(showWarning, "Warning", new Color(0.95f, 0.95f, 0.3f));
        showInfo = SeverityToggle(showInfo, "Debug", new Color(0.5f, 0.75f, 0.5f));
        GuiLayout.EndHorizontal();
        if (before != (filter, showError, showWarning, showInfo))
            UpdateFilter();
    }
}
