/*
 * Builds a tool's docker text and draws the settings that shape it. GetDockText wraps what the
 * subclass appends in a font-size tag. The settings widgets set DockDirty when a value changes,
 * which tells DiagnosticsDockers to renew the text and clear the flag. With the default anchor
 * None the text stays hidden.
 */
using System.Text;

namespace Brennik;

/// <summary>A diagnostics tool with both a tab and a docker, and the docker settings that all of them share.</summary>
[Saved]
public abstract class DiagnosticsDockedTool : IDiagnosticsDocker, IDiagnosticsTab
{
    protected const string FineColor = "47FF6EFF";
    protected const string WarningColor = "FFAD1CFF";
    protected const string CriticalColor = "FF4747FF";

    [Saved] internal DiagnosticsDockAnchor dockAnchor;
    [Saved] internal int dockFontSize = 12;

    private readonly StringBuilder textBuilder = new();

    public DiagnosticsDockAnchor DockAnchor => dockAnchor;

    public bool DockDirty { get; set; } = true;

    public abstract string TabName { get; }

    public string GetDockText()
    {
        textBuilder.Clear().Append("<size=").Concat(dockFontSize).Append('>');
        AppendDockText(textBuilder);
        return textBuilder.Append("</size>").ToString();
    }

    public abstract void DrawTab();

    protected abstract void AppendDockText(StringBuilder text);

    /// <summary>Begins the tab's section with the docker's settings.</summary>
    protected void BeginDockerSection(string anchorLabel)
    {
        // The box stays open for the subclass's own toggles, so the caller must end it with
        // GuiLayout.EndVertical.
        DiagnosticsGUI.BeginSection("Docker: ");
        var anchor = (DiagnosticsDockAnchor)DiagnosticsGUI.Anchor((int)dockAnchor, anchorLabel);
        // Cut to whole sizes: 12.9 stays 12.
        var fontSize = (int)DiagnosticsGUI.SliderLabel(dockFontSize, "Dock Font Size", 5f, 25f);
        // This can only raise the flag, so a change that is still undrawn isn't lost.
        DockDirty |= anchor != dockAnchor || fontSize != dockFontSize;
        (dockAnchor, dockFontSize) = (anchor, fontSize);
    }

    protected void DockToggle(ref bool setting, string label)
    {
        var value = DiagnosticsGUI.Toggle(setting, label);
        DockDirty |= value != setting;
        setting = value;
    }
}
