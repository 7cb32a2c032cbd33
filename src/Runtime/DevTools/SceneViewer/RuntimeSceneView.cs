namespace Brennik;

/// <summary>The scene viewer's window, which enters a map by name or instantiates a prefab.</summary>
public sealed class RuntimeSceneView() : RuntimeBaseView(RuntimeViewName.SCENE_EDIT)
{
    private string sceneName = "F1_BS_StormTower_Main";
    private string bundleName = "";
    private string asssetName = "";

    protected override void OpenCallback()
    {
        if (!RuntimeGUIResMgr.Instance.IsStarted)
            RuntimeGUIResMgr.Instance.Startup();
    }

    protected override void OnReapintWindow(int windowid)
    {
        GuiOptions field = new(Height: 32f), button = new(120f, 32f);
        GuiLayout.BeginHorizontal();
        sceneName = GuiLayout.TextField(sceneName, field);
        if (GuiLayout.Button("进入场景", button))
        {
            Close();
            RuntimeGUIResMgr.Instance.LoadScene(sceneName);
        }
        GuiLayout.EndHorizontal();

        GuiLayout.BeginHorizontal();
        bundleName = GuiLayout.TextField(bundleName, field);
        asssetName = GuiLayout.TextField(asssetName, field);
        if (GuiLayout.Button("加载对象", button))
            LoadObject();
        GuiLayout.EndHorizontal();
    }

    private void LoadObject()
    {
        var prefab = RuntimeGUIResMgr.Instance.LoadPrefab(bundleName, asssetName);
        if (prefab != null)
            EffectOrderGroup.RefreshRenderOrder(EngineObject.Instantiate(prefab));
    }
}
