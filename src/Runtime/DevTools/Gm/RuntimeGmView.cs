using System.Numerics;
using Scripting;

namespace Brennik;

/// <summary>The window for game-master (GM) commands, which it passes to the scripts' <c>ExecuteGm</c>.</summary>
public sealed partial class RuntimeGmView() : RuntimeBaseView(RuntimeViewName.GM)
{
    private const int ButtonsPerRow = 4;
    private const int MaxRows = 100;

    private string gmContent = "";
    private Vector2 gmCommandListScoll;
    private GMItem[]? gmItemDir;

    /// <summary>Whether loading the scripts' list was tried since the view opened.</summary>
    private bool isGMCommandFileInit;

    public void SetGMbarStr(string text) => gmContent = text;

    /// <summary>Sends the text field's command.</summary>
    public void Send()
    {
        if (gmContent == "/cmd luadebug")
            ReadLuaAssetBundle();
        else
            Execute(gmContent);
    }

    protected override void OpenCallback() => isGMCommandFileInit = false;

    protected override void OnReapintWindow(int windowid)
    {
        GuiLayout.BeginHorizontal();
        if (GuiLayout.Button("重新登陆", new GuiOptions(Height: 40f) { ExpandWidth = false }))
            Restart();
        GuiLayout.Space(10f);
        gmContent = GuiLayout.TextField(gmContent, new GuiOptions(Height: 40f) { MinWidth = 1f });
        if (GuiLayout.Button("发送命令", new GuiOptions(100f, 40f)))
            Send();
        GuiLayout.EndHorizontal();

        GuiLayout.Space(10f);
        if (!TryReadGmCommandFile())
            OldVersionGm();
        GuiLayout.Space(10f);
        if (GuiLayout.Button("跑新手资源"))
            RuntimeGUIMgr.Instance.ShowResourceRecorderWindow();
        if (GuiLayout.Button("重新载入lua"))
            ReloadLua();
    }

    /// <summary>Scripts that couldn't start know no command.</summary>
    private static void Restart()
    {
        if (GameRoot.HasStartFailed)
            GameRoot.Instance.OrNull()?.Restart();
        else
            Execute("/cmd restart");
    }

    private static void Execute(string command)
    {
        if (GameRoot.Instance != null)
            GameRoot.Instance.ExecuteGm(command);
    }

    /// <summary>Draws the buttons that the scripts configure; false if there are none.</summary>
    private bool TryReadGmCommandFile()
    {
        if (gmItemDir is null && !isGMCommandFileInit && GameRoot.RunningScripts is { } state)
            LoadCommandList(state);
        if (gmItemDir is null)
            return false;
        gmCommandListScoll = GuiLayout.BeginScrollView(gmCommandListScoll, options: new GuiOptions(680f, 180f));
        for (var first = 0; first < Math.Min(gmItemDir.Length, MaxRows * ButtonsPerRow); first += ButtonsPerRow)
            DrawRow(gmItemDir.AsSpan(first, Math.Min(ButtonsPerRow, gmItemDir.Length - first)), new GuiOptions(160f, 30f));
        GuiLayout.EndScrollView();
        return true;
    }

    private void LoadCommandList(ScriptState state)
    {
        isGMCommandFileInit = true;
        try
        {
            gmItemDir = GmCommandList.Read(state);
        }
        catch (Exception e) when (e is ScriptException or InvalidDataException)
        {
            Log.Exception(e);
        }
    }

    private void OldVersionGm()
    {
        foreach (var row in GmCommandList.BuiltInRows)
            DrawRow(row, new GuiOptions(Height: 30f));
    }

    private void DrawRow(ReadOnlySpan<GMItem> items, GuiOptions button)
    {
        GuiLayout.BeginHorizontal();
        foreach (var item in items)
        {
            if (GuiLayout.Button(item.btnName, button))
                Press(item);
        }
        GuiLayout.EndHorizontal();
    }

    private void Press(GMItem item)
    {
        if (item.gmList.Count == 0)
        {
            Log.Error($"The GM button '{item.btnName}' has no commands.");
            return;
        }
        gmContent = item.gmList[0];
        if (!item.autoExecute)
            return;
        foreach (var command in item.gmList)
            Execute(command);
    }
}
