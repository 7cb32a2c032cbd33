namespace Brennik;

/// <summary>The tool box, which opens the scene viewer and the script profiler options.</summary>
public sealed class RuntimeToolView() : RuntimeBaseView(RuntimeViewName.TOOL)
{
    protected override void OnReapintWindow(int windowid)
    {
        var button = new GuiOptions(Height: 40f);
        GuiLayout.Space(15f);
        GuiLayout.BeginHorizontal();
        if (GuiLayout.Button("场景编辑", button))
            RuntimeViewMgr.Instance.OpenView(RuntimeViewName.SCENE_EDIT);
        if (GuiLayout.Button("LuaProfiler", button))
            RuntimeViewMgr.Instance.OpenView(RuntimeViewName.LUA_PROFILER);
        GuiLayout.EndHorizontal();
    }
}
