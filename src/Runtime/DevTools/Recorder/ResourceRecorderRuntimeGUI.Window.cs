namespace Brennik;

// The recorder's window.
[OutlivesRestart]
public sealed partial class ResourceRecorderRuntimeGUI
{
    private const int WindowId = 101;

    private readonly Action<int> drawWindow;
    private Rect windowRect = new(10f, 150f, 300f, 0f);
    private bool showDetaile;
    private bool isShow;

    public ResourceRecorderRuntimeGUI() => drawWindow = DrawWindow;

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
}
