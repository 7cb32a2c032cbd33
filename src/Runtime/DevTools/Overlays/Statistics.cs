using Scripting;

namespace Brennik;

/// <summary>Shows the size of a Lua heap, a button that collects it, and the frame rate in the lower left corner.</summary>
[ScriptOpen]
public sealed class Statistics : Behaviour
{
    private const float ReferenceHeight = 768f;
    private const float ItemHeight = 30f;
    private const float ItemWidth = 120f;
    private const int FramesPerSample = 10;

    private float timeCount;
    private int frameCount;
    private int fps;

    /// <summary>The state to watch; without one nothing is drawn.</summary>
    public ScriptState? LuaState { get; set; }

    /// <summary>Watches the game's own scripts, which can't name their state.</summary>
    public void WatchGameScripts() => LuaState = GameRoot.RunningScripts;

    protected override void OnFrame()
    {
        timeCount += Time.UnscaledDeltaTime;
        if (++frameCount < FramesPerSample)
            return;
        fps = timeCount > 0f ? (int)(frameCount / timeCount) : 0;
        (timeCount, frameCount) = (0f, 0);
    }

    protected override void OnGui()
    {
        if (LuaState is not { IsAlive: true } state)
            return;
        var kilobytes = (double)state.Run("return collectgarbage('count')")!;
        var scale = Screen.Height / ReferenceHeight;
        var item = new Rect(0f, Screen.Height - ItemHeight * scale, ItemWidth * scale, ItemHeight * scale);
        Gui.Label(item, $"lua: {Math.Floor(kilobytes * 100.0 / 1024.0) / 100.0}MB");
        if (Gui.Button(item with { X = item.Width }, "Lua GC"))
            state.Run("collectgarbage()");
        Gui.Label(item with { Y = item.Y - item.Height }, $"fps: {fps}");
    }
}
