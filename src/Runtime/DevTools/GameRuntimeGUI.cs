namespace Brennik;

/// <summary>Draws the build stamps and the buttons that open the developer views.</summary>
public sealed class GameRuntimeGUI
{
    /// <summary>The debug window's icon starts in the same corner and would cover the stamps.</summary>
    private const float IconClearance = 86f;

    public void OnGUI()
    {
        var manager = RuntimeGUIMgr.Instance;
        GuiLayout.BeginVertical();
        GuiLayout.Space(IconClearance);
        GuiLayout.Label(manager.GetCurUseSVNTime(), RuntimeGUIStyle.GreenLabel);
        if (manager.GetNewSVNTime() != manager.GetCurUseSVNTime())
            GuiLayout.Label(manager.GetNewSVNTime(), RuntimeGUIStyle.RedLabel);
        GuiLayout.EndVertical();

        ViewButton(600f, "GM调试", RuntimeViewName.GM);
        ViewButton(660f, "工具箱", RuntimeViewName.TOOL);

        // Any other view closes the login, and without this the game could then never start.
        if (manager.LoginView.IsWaitingForLogin)
            ViewButton(720f, "登陆", RuntimeViewName.LOGIN);
    }

    private static void ViewButton(float x, string caption, string view)
    {
        if (Gui.Button(new Rect(x, 30f, 60f, 23f), caption))
            RuntimeViewMgr.Instance.OpenView(view);
    }
}
