namespace Brennik;

/// <summary>Gives an image one of two sprites.</summary>
public sealed class UIVariableBindImageBool : UIVariableBindBool
{
    [Saved] internal Sprite? on;
    [Saved] internal Sprite? off;
    [Saved] internal Image? image;

    protected override void OnValueChanged()
    {
        var target = Widget(ref image);
        if (target != null)
            target.Sprite = GetResult() ? on : off;
    }
}
