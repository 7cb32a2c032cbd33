using System.Diagnostics.CodeAnalysis;

namespace Brennik;

/// <summary>Writes the frame rate and memory figures into a UI text about once a second.</summary>
[ScriptType]
public sealed class ShowFPS : Behaviour
{
    /// <summary>Seconds for each measurement.</summary>
    [ScriptMember] public float fpsMeasuringDelta = 1f;

    [ScriptMember] public Text? text;

    [OutlivesRestart] private static bool swich;

    private float timePassed;
    private int frameCount;

    /// <summary>Shows the line in release builds too if the value is exactly "true".</summary>
    [ScriptMember]
    public static void SetSwich([AllowNull] string value)
    {
        Log.Info(value);
        swich = value == "true";
    }

    protected override void OnFrame()
    {
        if (text == null)
            return;
        if (!RuntimeGUIMgr.Instance.IsGUIOpening() && !Application.IsDevelopmentBuild && !swich)
        {
            text.Content = "";
            return;
        }
        frameCount++;
        timePassed += Time.UnscaledDeltaTime;
        if (timePassed <= fpsMeasuringDelta)
            return;
        // Thirty times a thirtieth of a second is a little more than one.
        text.Content = Line((int)(frameCount / timePassed + 0.001f));
        (frameCount, timePassed) = (0, 0f);
    }

    private static string Line(int fps)
    {
        var memory = MemoryCounters.Read();
        var luaMegabytes = GameRoot.RunningScripts is null ? 0 : (int)GameRoot.Instance!.Collectgarbage("count") / 1024;
        return $"fps:{fps} AllReserved:{MemoryCounters.ToMegabytes(memory.Reserved)} Allocated: {MemoryCounters.ToMegabytes(memory.Allocated)} " +
            $"Heap:{MemoryCounters.ToMegabytes(memory.HeapUsed)} HeapReserved:{MemoryCounters.ToMegabytes(memory.HeapSize)} lua:{luaMegabytes} dc:无法获取";
    }
}
