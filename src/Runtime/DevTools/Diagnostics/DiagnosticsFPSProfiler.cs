/*
 * Turns frame times into frame-rate samples and reports them in a tab and in a docker. Sample has
 * to be called once per frame; when the interval has passed it closes a sample, updates the
 * figures of the window and sets DockDirty, so that new samples renew the docker text once per
 * interval and not per frame. DrawTab and AppendDockText show these figures, and the tab's sliders
 * change the settings that the next Sample uses. Initialize clears the samples but keeps the
 * settings.
 */
using System.Text;

namespace Brennik;

/// <summary>Samples the frame rate, and shows a window of samples as a bar chart with its minimum, maximum and average.</summary>
[Saved]
public sealed class DiagnosticsFPSProfiler : DiagnosticsDockedTool
{
    private const float ChartHeight = 100f;

    /// <summary>Seconds of unscaled time.</summary>
    [Saved] internal float sampleInterval = 1f;
    [Saved] internal int sampleWindowLength = 60;
    [Saved] internal int warningFPSValue = 50;
    [Saved] internal int criticalFPSValue = 20;
    [Saved] internal bool dockFPSMillisecond = true;
    [Saved] internal bool dockFPSAverage = true;
    [Saved] internal bool dockFPSMinMax = true;

    private readonly Queue<int> sampleWindow = new();
    private int sampleFPS;
    private int averageFPS;
    private int minFPS;
    private int maxFPS;
    private float sampleAccumTime;
    private int sampleFrameCount;

    public override string TabName => "FPS";

    /// <summary>
    /// Derived from the whole-number rate, so 62 gives about 16.13 ms; a rate of 0 gives 0 instead
    /// of dividing by zero.
    /// </summary>
    private float FrameMilliseconds => sampleFPS > 0 ? 1000f / sampleFPS : 0f;

    public void Initialize()
    {
        BeginSample();
        sampleFPS = averageFPS = minFPS = maxFPS = 0;
        sampleWindow.Clear();
        // One more than the window, as Sample adds the new value before it removes the oldest.
        // EnsureCapacity rejects a negative number, hence the lower bound.
        sampleWindow.EnsureCapacity(Math.Max(sampleWindowLength, 0) + 1);
    }

    /// <summary>Counts one frame.</summary>
    public void Sample(float unscaledDeltaTime)
    {
        sampleAccumTime += unscaledDeltaTime;
        sampleFrameCount++;
        if (sampleAccumTime < sampleInterval)
            return;
        // Divides by the time that really passed, not by the interval: at 0.016 s a frame and an
        // interval of 1 s, 63 frames take 1.008 s and give 62.5, cut to 62.
        sampleFPS = (int)(sampleFrameCount / sampleAccumTime);
        BeginSample();
        sampleWindow.Enqueue(sampleFPS);
        if (sampleWindow.Count > sampleWindowLength)
            sampleWindow.Dequeue();

        var sum = 0L;
        (minFPS, maxFPS) = (int.MaxValue, int.MinValue);
        foreach (var sample in sampleWindow)
            (minFPS, maxFPS, sum) = (Math.Min(minFPS, sample), Math.Max(maxFPS, sample), sum + sample);
        // The divisor is at least 1, in case a window length of 0 has emptied the queue.
        averageFPS = (int)(sum / Math.Max(sampleWindow.Count, 1));
        DockDirty = true;
    }

    /// <summary>
    /// Both limits are exclusive: with 50 and 20, a rate of 51 is fine, 50 and 21 are warnings, and
    /// 20 is critical.
    /// </summary>
    public string GetFPSColor(int fps) => fps > warningFPSValue ? FineColor : fps > criticalFPSValue ? WarningColor : CriticalColor;

    public override void DrawTab()
    {
        DiagnosticsGUI.BeginSection("Profile Chart: ");
        DrawChart();
        GuiLayout.Label(
            $"<color=#{GetFPSColor(sampleFPS)}><b>FPS: {sampleFPS} [{FrameMilliseconds:0.##}ms]</b></color> " +
            $"<color=#{GetFPSColor(averageFPS)}><b>AVG: {averageFPS}</b></color> " +
            $"<color=#{GetFPSColor(minFPS)}><b>MIN: {minFPS}</b></color> <color=#{GetFPSColor(maxFPS)}><b>MAX: {maxFPS}</b></color>");
        GuiLayout.EndVertical();

        DiagnosticsGUI.BeginSection("Statistics: ");
        sampleInterval = DiagnosticsGUI.SliderLabel(sampleInterval, "Sample Interval: ", 0.1f, 10f);
        sampleWindowLength = (int)DiagnosticsGUI.SliderLabel(sampleWindowLength, "Samples Window Length: ", 10f, 50f);
        warningFPSValue = (int)DiagnosticsGUI.SliderLabel(warningFPSValue, "FPS Warning Value: ", 0f, 100f);
        criticalFPSValue = (int)DiagnosticsGUI.SliderLabel(criticalFPSValue, "FPS Critical Value: ", 0f, 100f);
        GuiLayout.EndVertical();

        BeginDockerSection("Dock Anchor: ");
        DockToggle(ref dockFPSAverage, "Dock FPS Average");
        DockToggle(ref dockFPSMinMax, "Dock FPS Min Max");
        GuiLayout.EndVertical();
    }

    protected override void AppendDockText(StringBuilder text)
    {
        BeginFigure(text, "FPS: ", sampleFPS);
        if (dockFPSMillisecond)
            text.Append(" [").Concat(FrameMilliseconds).Append("ms] ");
        text.Append("</b></color>");
        if (dockFPSAverage)
            BeginFigure(text, "AVG: ", averageFPS).Append("</b></color>\n");
        if (!dockFPSMinMax)
            return;
        BeginFigure(text, "MIN: ", minFPS).Append("</b></color> ");
        BeginFigure(text, "MAX: ", maxFPS).Append("</b></color>\n");
    }

    /// <summary>
    /// Leaves the colour and bold tags open, so that the caller can add to the figure; it must then
    /// append the closing tags.
    /// </summary>
    private StringBuilder BeginFigure(StringBuilder text, string label, int fps) =>
        text.Append("<color=#").Append(GetFPSColor(fps)).Append("><b>").Append(label).Concat(fps);

    private void BeginSample() => (sampleAccumTime, sampleFrameCount) = (0f, 0);

    private void DrawChart()
    {
        var previous = Gui.Color;
        GuiLayout.BeginHorizontal();
        foreach (var sample in sampleWindow)
        {
            Gui.Color = GetFPSColor(sample) switch
            {
                FineColor => new Color(0f, 1f, 0f),
                WarningColor => new Color(1f, 235f / 255f, 4f / 255f),
                _ => new Color(1f, 0f, 0f),
            };
            // Scaled to the window's highest rate: with a maximum of 60, a sample of 30 is 50
            // high. The lower bound of 1 covers a maximum of 0.
            DiagnosticsGUI.ChartPillar(sample * ChartHeight / Math.Max(maxFPS, 1), ChartHeight);
        }
        // Empty pillars hold the places of samples not yet taken.
        for (var i = sampleWindow.Count; i < sampleWindowLength; i++)
            DiagnosticsGUI.ChartPillar(0f, ChartHeight);
        GuiLayout.EndHorizontal();
        Gui.Color = previous;
    }
}
