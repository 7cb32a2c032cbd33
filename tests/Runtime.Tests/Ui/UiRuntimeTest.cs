namespace Runtime.Tests.Ui;

/// <summary>A test with a canvas that receives input, and optionally a running script state.</summary>
public abstract class UiRuntimeTest : HostTest
{
    private readonly List<string> warnings = [];

    protected UiRuntimeTest(bool withScripts = false)
    {
        if (withScripts)
            Play("");
        // The game's start filters warnings out.
        Log.Filter = LogKind.Info;
        Ui = new UiScreen();
        Ui.AddEvents();
        Log.Written += CollectWarning;
    }

    protected UiScreen Ui { get; }

    /// <summary>Adds an inactive object, so that components can be set up on and below it before they are created, as in a prefab.</summary>
    protected RectTransform AddInactive(float width = 100, float height = 100)
    {
        var rect = Ui.Add<RectTransform>(0, 0, width, height);
        rect.GameObject.SetActive(false);
        return rect;
    }

    protected static T Attach<T>(Component beside) where T : Component => beside.GameObject.AddComponent<T>();

    protected string[] TakeWarnings()
    {
        var taken = warnings.ToArray();
        warnings.Clear();
        return taken;
    }

    public override void Dispose()
    {
        Log.Written -= CollectWarning;
        Ui.Dispose();
        base.Dispose();
    }

    private void CollectWarning(string message, string trace, LogKind kind)
    {
        if (kind == LogKind.Warning)
            warnings.Add(message);
    }
}
