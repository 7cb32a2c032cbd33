using Brennik;

/// <summary>Shows a model's effects only while the model is displayed in the UI.</summary>
[ScriptType]
public sealed class LimitSceneEffects : Behaviour
{
    private int curLayer;

    public GameObject?[] effects = [];

    protected override void OnFrame()
    {
        if (GameObject.Layer == curLayer)
            return;
        curLayer = GameObject.Layer;
        CheckEffects();
    }

    protected override void OnParentChanged() => CheckEffects();

    private void CheckEffects()
    {
        var isInUi = GameObject.Layer == GameLayers.UIScene || GetComponentInParent<UI3DDisplay>() != null;
        foreach (var effect in effects)
            effect.OrNull()?.SetActive(isInUi);
    }
}
