namespace Brennik;

/// <summary>Gives an image another sprite while the toggle on its object is on.</summary>
public class ToggleSprite : ToggleFollower
{
    public Image? image;
    public Sprite? toggledSprite;

    private Sprite? origin;

    protected override bool AppliesOnEnable => false;

    protected override void OnCreate()
    {
        if (image != null)
            origin = image.Sprite;
        base.OnCreate();
    }

    protected override void Apply(bool isOn)
    {
        if (image != null)
            image.Sprite = isOn ? toggledSprite : origin;
    }
}
