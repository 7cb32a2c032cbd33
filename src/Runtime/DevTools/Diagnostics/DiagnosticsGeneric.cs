/*
 * Describes the running device and application as text, in a workbench tab and in the docked text.
 * Both outputs read the same line properties, which query DeviceInfo and Screen on each access, so
 * nothing here is cached. DrawTab also edits the saved switches: DiagnosticsSystem reads the two
 * tip switches when it draws the hot spots, and AppendDockText reads the four dock switches.
 */
using System.Text;

namespace Brennik;

/// <summary>Shows device and application information, and holds the switches of the bench's blinking tips.</summary>
[Saved]
public sealed class DiagnosticsGeneric : DiagnosticsDockedTool
{
    [Saved] internal bool hotspotTips = true;
    [Saved] internal bool errorTips = true;
    /// <summary>
    /// The dock switches choose lines of the docked text only; the tab shows all four device lines
    /// whatever their values.
    /// </summary>
    [Saved] internal bool dockDeviceCPU = true;
    [Saved] internal bool dockDeviceGPU = true;
    [Saved] internal bool dockDeviceMemory = true;
    [Saved] internal bool dockDeviceScreen = true;

    public override string TabName => "Generic";

    /// <summary>Whether the hot spots blink white.</summary>
    public bool HotspotTips => hotspotTips;

    /// <summary>Whether the hot spots blink red after an error.</summary>
    public bool ErrorTips => errorTips;

    private static string ProcessorLine => $"CPU: {DeviceInfo.ProcessorName} [{DeviceInfo.ProcessorCount}] cores";

    private static string GraphicsLine => $"GPU: {DeviceInfo.GraphicsName}, API: {DeviceInfo.GraphicsVersion}";

    private static string MemoryLine => $"RAM: {DeviceInfo.SystemMemory}MB, VRAM: {DeviceInfo.GraphicsMemory} MB";

    /// <summary>
    /// Pairs the monitor's mode with the size of the game's own drawing area, since the two can
    /// differ when the game runs in a window.
    /// </summary>
    private static string ScreenLine
    {
        get
        {
            var (width, height, refreshRate) = DeviceInfo.Monitor;
            return $"Screen: {width}x{height}@{refreshRate}Hz, Window: {Screen.Width}x{Screen.Height}, DPI: {DeviceInfo.Dpi}";
        }
    }

    /// <summary>
    /// The tens digit is the major version and the units digit the minor one: 41 gives 41 / 10 = 4
    /// and 41 % 10 = 1, so "4.1". A level outside the list, such as 35, gives "unknown".
    /// </summary>
    public static string GetShaderModeText(int level) => level is 20 or 30 or 40 or 41 or 50 ? $"{level / 10}.{level % 10}" : "unknown";

    public override void DrawTab()
    {
        DrawLines("System: ", ProcessorLine, GraphicsLine, MemoryLine, ScreenLine);
        DrawLines(
            "Application: ", $"Application version: {Application.Version}", $"Engine version: {Application.EngineVersion}",
            $"Company: {Application.CompanyName}", $"Product: {Application.ProductName}", $"Language: {Application.SystemLanguage}");

        DiagnosticsGUI.BeginSection("Workbench: ");
        hotspotTips = DiagnosticsGUI.Toggle(hotspotTips, "HotSpot Tips");
        errorTips = DiagnosticsGUI.Toggle(errorTips, "Error Tips");
        // Closes the group that BeginSection opened; each section needs its own EndVertical.
        GuiLayout.EndVertical();

        BeginDockerSection("Dock Anchor");
        DockToggle(ref dockDeviceCPU, "Dock Device CPU");
        DockToggle(ref dockDeviceGPU, "Dock Device GPU");
        DockToggle(ref dockDeviceMemory, "Dock Device Memory");
        DockToggle(ref dockDeviceScreen, "Dock Device Screen");
        GuiLayout.EndVertical();
    }

    protected override void AppendDockText(StringBuilder text)
    {
        if (dockDeviceCPU)
            text.Append(ProcessorLine).Append('\n');
        // This switch adds two lines, because the shader model is shown only here and not in the
        // tab.
        if (dockDeviceGPU)
            text.Append(GraphicsLine).Append("\nGPU SM: ").Append(GetShaderModeText(DeviceInfo.ShaderLevel)).Append('\n');
        if (dockDeviceMemory)
            text.Append(MemoryLine).Append('\n');
        if (dockDeviceScreen)
            text.Append(ScreenLine).Append('\n');
    }

    private static void DrawLines(string title, params ReadOnlySpan<string> lines)
    {
        DiagnosticsGUI.BeginSection(title);
        foreach (var line in lines)
            GuiLayout.Label(line);
        GuiLayout.EndVertical();
    }
}
