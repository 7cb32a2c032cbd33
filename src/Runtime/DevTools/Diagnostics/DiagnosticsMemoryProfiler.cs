/*
 * Shows heap and total memory as gauges in a workbench tab and as lines of docked text, both read
 * from MemoryCounters. Counters are read only in development builds; elsewhere a notice takes
 * their place. The tab also edits the thresholds by which GetMemoryColor colours the gauges, and
 * the switches that choose the docked lines.
 */
using System.Text;

namespace Brennik;

/// <summary>Shows the memory counters, and offers to collect garbage and to unload unused assets.</summary>
[Saved]
public sealed class DiagnosticsMemoryProfiler : DiagnosticsDockedTool
{
    private const string DisabledNotice = $"<color=#{CriticalColor}><b>The engine profiler is disabled, can not show memory information.</b></color>";
    private const float BarWidth = 200f;

    [Saved] internal float warningMemoryPercent = 0.6f;
    [Saved] internal float criticalMemoryPercent = 0.85f;
    [Saved] internal bool dockTotalMemory = true;
    [Saved] internal bool dockHeapMemory = true;

    public override string TabName => "Memory";

    /// <summary>
    /// A fraction equal to a threshold falls in the higher class: with the defaults, 0.7 gives
    /// WarningColor and 0.85 gives CriticalColor. The warning threshold is tested first, so if it
    /// is set above the critical one, no fraction gives WarningColor.
    /// </summary>
    public string GetMemoryColor(float fraction) =>
        fraction < warningMemoryPercent ? FineColor : fraction < criticalMemoryPercent ? WarningColor : CriticalColor;

    public override void DrawTab()
    {
        DiagnosticsGUI.BeginSection("Statistics: ");
        if (Application.IsDevelopmentBuild)
        {
            // One reading serves both gauges, so their figures belong to the same moment.
            var memory = MemoryCounters.Read();
            GuiLayout.BeginHorizontal();
            Indicator("Heap Memory Usage", memory.HeapUsed, memory.HeapSize);
            Indicator("Memory Usage", memory.Allocated, memory.Reserved);
            GuiLayout.EndHorizontal();
        }
        else
        {
            GuiLayout.Label(DisabledNotice);
        }
        warningMemoryPercent = DiagnosticsGUI.SliderLabel(warningMemoryPercent, "Memory Warning Percent: ", 0f, 1f);
        criticalMemoryPercent = DiagnosticsGUI.SliderLabel(criticalMemoryPercent, "Critical Warning Percent: ", 0f, 1f);
        GuiLayout.BeginHorizontal();
        // The gauges above were read before this button is handled, so the effect of a collection
        // shows from the next draw.
        if (GuiLayout.Button("Collect GC", DiagnosticsSkin.BenchButton))
            GC.Collect();
        if (GuiLayout.Button("Unload Unused Assets", DiagnosticsSkin.BenchButton))
            Bundle.SweepUnused();
        GuiLayout.EndHorizontal();
        GuiLayout.EndVertical();

        BeginDockerSection("Memory Anchor: ");
        DockToggle(ref dockTotalMemory, "Dock Total Memory: ");
        DockToggle(ref dockHeapMemory, "Dock Heap Memory: ");
        GuiLayout.EndVertical();
    }

    protected override void AppendDockText(StringBuilder text)
    {
        // The notice replaces the whole text here, whatever the dock switches say.
        if (!Application.IsDevelopmentBuild)
        {
            text.Append(DisabledNotice);
            return;
        }
        var memory = MemoryCounters.Read();
        if (dockTotalMemory)
            AppendLine("Total Allocated: ", memory.Allocated, memory.Reserved);
        if (dockHeapMemory)
            AppendLine("Heap: ", memory.HeapUsed, memory.HeapSize);

        // Docked figures keep FineColor at any fill; the thresholds colour only the tab.
        void AppendLine(string label, long used, long total) =>
            text.Append($"<color=#{FineColor}><b>{label}{MemoryCounters.ToMegabytes(used)} / {MemoryCounters.ToMegabytes(total)}MB</b></color>\n");
    }

    /// <summary>
    /// Draws one gauge: the total above the bar, and the used amount below it, starting where the
    /// filled part ends. For 150 used of 200, the fraction is 0.75, the filled length is 150 of the
    /// 200 units of BarWidth, and the default thresholds give WarningColor.
    /// </summary>
    private void Indicator(string label, long used, long total)
    {
        // The cast comes before the division; dividing two longs would cut any partial fill down
        // to 0.
        var fraction = (float)used / total;
        var color = GetMemoryColor(fraction);
        var length = MathF.Round(fraction * BarWidth);
        var row = new GuiOptions(Width: BarWidth);
        GuiLayout.BeginVertical(new GuiOptions { MinWidth = 2f * BarWidth });
        GuiLayout.Label(label, DiagnosticsSkin.MemoryTitleLabel);
        GuiLayout.Label($"<color=#{color}>Total: <b>{MemoryCounters.ToMegabytes(total)}</b>MB</color>", DiagnosticsSkin.MemoryTotalLabel, row);
        DiagnosticsGUI.Progress(length, BarWidth, 15f);
        GuiLayout.BeginHorizontal(row);
        GuiLayout.Space(length);
        GuiLayout.Label($"<color=#{color}>Used: <b>{MemoryCounters.ToMegabytes(used)}</b>MB</color>", DiagnosticsSkin.MemoryUsedLabel);
        GuiLayout.EndHorizontal();
        GuiLayout.EndVertical();
    }
}
