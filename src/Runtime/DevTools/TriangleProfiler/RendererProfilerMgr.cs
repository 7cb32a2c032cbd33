using Brennik;

namespace SrpEngine.Analyze;

/// <summary>The triangle profiler: it shows how many triangles the registered renderers draw in each screen tile. F7 toggles it.</summary>
[ScriptOpen]
[OutlivesRestart]
public sealed class RendererProfilerMgr : IDisposable
{
    private const Key ToggleKey = Key.F7;

    private static RendererProfilerMgr? instance;

    private readonly RendererProfilerWindow window = new();
    private readonly RendererProfilerMachine machine;
    private readonly List<IRenderer> renderers = [];
    private readonly CallbackChain<Action>.Link handle;

    private RendererProfilerMgr()
    {
        machine = new RendererProfilerMachine(this);
        handle = SRPScheduler.Instance.AddFrameListener(Update, Lifetime.Program);
        OpenScreenTile = Settings.openProfiler;
    }

    public static RendererProfilerMgr Instance => instance ??= new RendererProfilerMgr();

    /// <summary>Whether cycles run and their result is drawn.</summary>
    public bool OpenScreenTile
    {
        get;
        set
        {
            field = value;
            Gui.Pass -= window.OnGUI;
            if (value)
                Gui.Pass += window.OnGUI;
        }
    }

    internal static PipelineAnalyzeSetting.RendererProfilerSetting Settings
    {
        get
        {
            var asset = SRPEngine.GetPipelineAsset();
            return asset != null ? asset.analyzeSetting.rendererProfilerSetting : new();
        }
    }

    public void Register(IRenderer renderer) => renderers.Add(renderer);

    public void UnRegister(IRenderer renderer)
    {
        renderers.Remove(renderer);
        machine.Remove(renderer);
    }

    public void GetRenderers([Filled] List<IRenderer> list) => list.AddRange(renderers);

    public void FlushScreenTile(int[] sums, int tileCount) => window.Show(sums, tileCount);

    /// <summary>Ends the profiler; the next use of <see cref="Instance"/> creates a new one.</summary>
    public void Dispose()
    {
        if (instance != this)
            return;
        instance = null;
        OpenScreenTile = false;
        SRPScheduler.Instance.RemoveFrameListener(handle);
    }

    /// <summary>After a restart before play the render engine runs on, and its modules stay registered.</summary>
    internal static void OnGameStop()
    {
        if (instance is not null && SRPEngine.IsEngineRunning)
            instance.OpenScreenTile = Settings.openProfiler;
        else
            instance?.Dispose();
    }

    private void Update()
    {
        if (Input.WentDown(ToggleKey) && (Application.IsDevelopmentBuild || RuntimeGUIMgr.Instance.IsGUIOpening()))
            OpenScreenTile = !OpenScreenTile;
        if (OpenScreenTile)
            machine.Step();
    }
}
