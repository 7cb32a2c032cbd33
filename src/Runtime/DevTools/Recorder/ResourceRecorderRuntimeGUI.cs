using System.Globalization;
using System.Text;

namespace Brennik;

/// <summary>Records which bundles the game uses during a play-through, and saves that as a CSV file in the working copy.</summary>
[ScriptOpen]
[OutlivesRestart]
public sealed class ResourceRecorderRuntimeGUI
{
    private const int MaxLastResources = 15;
    private const int WindowId = 101;

    private static readonly Dictionary<string, Info> Recordings = [];
    private static readonly Queue<Info> LastResources = new();

    private readonly Action<int> drawWindow;
    private Rect windowRect = new(10f, 150f, 300f, 0f);
    private bool showDetaile;
    private bool isShow;

    public ResourceRecorderRuntimeGUI() => drawWindow = DrawWindow;

    public static bool isRecording { get; private set; }

    public static void Start()
    {
        if (isRecording || GameRoot.Instance == null)
            return;
        isRecording = true;
        RuntimeGUIMgr.Instance.SetLoadObjectCallback(LoadAction);
    }

    public static void Stop()
    {
        isRecording = false;
        RuntimeGUIMgr.Instance.SetLoadObjectCallback(null);
    }

    public static void Clean() => Recordings.Clear();

    public static void Save()
    {
        var table = new StringBuilder("\ufeff").AppendLine("BundleName,Level,FirstUseTimeStamp,UseCount");
        foreach (var info in Recordings.Values)
            table.AppendLine(CultureInfo.InvariantCulture, $"{info.bundleName},{info.level},{info.firstUseTimeStamp},{info.useCount},");
        var workingCopy = RuntimeGUIMgr.Instance.GetDataPath();
        var path = Path.Join(Directory.Exists(workingCopy) ? workingCopy : Application.PersistentDataFolder, "Resource Recordings.csv");
        File.WriteAllBytes(path, Encoding.UTF8.GetBytes(table.ToString()));
        Log.Info($"Saved the resource recordings as {path}");
    }

    public static void LoadAction(string bundleName, string assetName, EngineObject? asset)
    {
        if (string.IsNullOrEmpty(bundleName) || string.IsNullOrEmpty(assetName))
            return;
        if (!Recordings.TryGetValue(bundleName, out var info))
            info = new Info(bundleName, GameRoot.Instance != null ? GameRoot.Instance.GetMainRoleLevel() : 0, (int)Time.RealNow, 0, "");
        Recordings[bundleName] = info = info with { useCount = info.useCount + 1, assetName = assetName };
        LastResources.Enqueue(info);
        if (LastResources.Count > MaxLastResources)
            LastResources.Dequeue();
    }

    public void ShowGUI() => isShow = true;

    public void OnGUI()
    {
        if (isShow)
            windowRect = GuiLayout.Window(WindowId, windowRect, drawWindow, "跑新手资源");
    }

    private static void DrawRow(string bundle, string asset, string count)
    {
        GuiLayout.BeginHorizontal();
        GuiLayout.Label(bundle, new GuiOptions(Width: 170f));
        GuiLayout.Label(asset, new GuiOptions(Width: 190f));
        GuiLayout.Label(count, new GuiOptions(Width: 70f));
        GuiLayout.EndHorizontal();
    }

    private void DrawWindow(int id)
    {
        Gui.DragWindow(new Rect(0f, 0f, float.MaxValue, 25f));
        GuiLayout.BeginHorizontal(new GuiOptions { MinWidth = 280f });
        if (GuiLayout.Button(isRecording ? "Stop" : "Start"))
        {
            if (isRecording)
                Stop();
            else
                Start();
        }
        if (GuiLayout.Button("Clean"))
            Clean();
        GuiLayout.EndHorizontal();
        if (GuiLayout.Button("Save"))
            Save();
        if (!isRecording)
            return;

        GuiLayout.Space(10f);
        GuiLayout.Label($"游戏运行时间： {(int)Time.RealNow}");
        GuiLayout.Space(10f);
        showDetaile = GuiLayout.Toggle(showDetaile, "Detail");
        if (!showDetaile || LastResources.Count == 0)
            return;
        DrawRow("BundleName", "AssetName", "UseCount");
        foreach (var info in LastResources.Reverse())
            DrawRow(info.bundleName, info.assetName, $"{info.useCount}");
    }

    /// <summary>The use of one bundle.</summary>
    /// <param name="bundleName">The bundle.</param>
    /// <param name="level">The player's level at its first use.</param>
    /// <param name="firstUseTimeStamp">Seconds since start-up at its first use.</param>
    /// <param name="useCount">How many loads there were.</param>
    /// <param name="assetName">The asset of the latest load.</param>
    private readonly record struct Info(string bundleName, int level, int firstUseTimeStamp, int useCount, string assetName);
}
