namespace Brennik;

/// <summary>Gives an image one of two sprites.</summary>
public sealed class UIVariableBindImageBool : UIVariableBindBool
{
    [Saved] internal Sprite? on;
    [Saved] internal Sprite? off;
    [Saved] internal Image? image;

    protected override void OnValueChanged() => Widget(ref image).OrNull()?.Sprite = GetResult() ? on : off;
}
