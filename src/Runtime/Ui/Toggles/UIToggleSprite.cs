namespace Brennik;

/// <summary>Gives the image on a toggle's target graphic another sprite while the toggle is on.</summary>
public sealed class UIToggleSprite : ToggleSprite
{
    protected override void OnCreate()
    {
        var toggle = GetComponent<Toggle>();
        if (toggle == null)
            return;
        image = toggle.TargetGraphic != null ? toggle.TargetGraphic.GetComponent<Image>() : null;
        base.OnCreate();
    }
}
