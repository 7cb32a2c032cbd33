namespace Brennik;

/// <summary>Gives an image another sprite while the toggle on its object is on.</summary>
public class ToggleSprite : ToggleFollower
{
    public Image? image;
    public Sprite? toggledSprite;

    private readonly Override<Image, Sprite?> toggled = new(Image.SpriteState);

    protected override bool AppliesOnEnable => false;

    protected override void Apply(bool isOn)
    {
        if (isOn && image != null)
            toggled.Set(image, toggledSprite);
        else
            toggled.Clear();
    }
}
