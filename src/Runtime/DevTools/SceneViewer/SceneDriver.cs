namespace Brennik;

/// <summary>Lets artists walk through a scene that is played without the game; in the real game it removes its object.</summary>
public sealed class SceneDriver : TestCharacterDriver
{
    private const int SwimmingLayer = 14;

    private bool isSwimming;

    protected override void OnCreate()
    {
        if (GameRoot.Instance != null)
        {
            Destroy(GameObject);
            return;
        }
        MoveSpeed = 20f;
        RuntimeGUIResMgr.Instance.UsePackagedBundles();
        Spawn(new AssetID("actors/role/10001_prefab", "10001.prefab"));
    }

    protected override void OnGui() => DrawPanels(maxSpeed: 50f, size: 150f);

    protected override void DrawExtraButtons()
    {
        if (!GuiLayout.Button("游泳"))
            return;
        isSwimming = !isSwimming;
        if (Animator != null && Animator.LayerCount > SwimmingLayer)
            Animator.SetLayerWeight(SwimmingLayer, isSwimming ? 1f : 0f);
    }
}
