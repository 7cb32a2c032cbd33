/// <summary>Puts a grey material on all graphics below it, effects excepted.</summary>
[ScriptType]
public sealed class UIGrey : Behaviour
{
    private const string EffectTag = "UIEffect";

    private bool isGrey;

    [ScriptMember]
    public bool GetIsGrey() => isGrey;

    /// <summary>Switching off gives the graphics the default material, whatever they had before.</summary>
    [ScriptMember]
    public void SetIsGrey(bool isGrey, Material? greyMaterial)
    {
        if (this.isGrey == isGrey || (isGrey && greyMaterial == null))
            return;
        this.isGrey = isGrey;
        foreach (var graphic in GetComponentsInChildren<Graphic>(includeInactive: true))
        {
            if (!IsEffect(graphic))
                graphic.Material = isGrey ? greyMaterial : null;
        }
    }

    private static bool IsEffect(Graphic graphic)
    {
        var layer = graphic.GameObject.Layer;
        return graphic is UIEffect || graphic.GameObject.Tag == EffectTag || layer == GameLayers.UIEffect1 || layer == GameLayers.UI3DEffect;
    }
}
