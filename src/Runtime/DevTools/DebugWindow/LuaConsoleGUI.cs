using System.Numerics;
using Scripting;

namespace Brennik;

/// <summary>The script console: it sends lines to the scripts' <c>SendInfoToLuaConsole</c> and shows what they answer.</summary>
public sealed class LuaConsoleGUI : IDebugWindow
{
    private readonly List<string> history = [];
    private Vector2 contentScroll;
    private int historyIndex;

    public string InputText { get; set; } = "";

    public void Init() => LuaConsole.szContent = "不要在这里输入指令，这是输出内容";

    public void OnDraw()
    {
        // Edits of the output are discarded; it is a text area so that it can be selected and copied.
        contentScroll = GuiLayout.BeginScrollView(contentScroll);
        GuiLayout.TextArea(LuaConsole.szContent, new GuiOptions { ExpandHeight = true });
        GuiLayout.EndScrollView();
        InputText = GuiLayout.TextArea(InputText, new GuiOptions(Height: 100f));
        if (GuiLayout.Button("Send"))
            Send();
        if (GuiLayout.Button("上一条"))
            Recall(-1);
        if (GuiLayout.Button("下一条"))
            Recall(1);
        if (GuiLayout.Button("清除输出历史(清不定时手动点一下，engine不允许文本过长)"))
            LuaConsole.szContent = "";
    }

    /// <summary>Sends the input. An error of the scripts is shown in the output.</summary>
    public void Send()
    {
        if (InputText.Length == 0)
            return;
        var line = InputText;
        history.Add(line);
        (InputText, historyIndex, contentScroll) = ("", history.Count, GuiLayout.ScrollEnd);
        LuaConsole.SendLuaCmdToHost(line);
        try
        {
            if (GameRoot.Instance != null)
                GameRoot.Instance.LuaConsoleGm(line);
        }
        catch (ScriptException e)
        {
            LuaConsole.SendLuaCmdToHost(e.Message);
        }
    }

    /// <summary>Puts an earlier or a later line of the history into the input.</summary>
    public void Recall(int step)
    {
        if (history.Count == 0)
            return;
        historyIndex = Math.Clamp(historyIndex + step, 0, history.Count - 1);
        InputText = history[historyIndex];
    }
}
