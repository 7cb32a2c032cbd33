namespace Brennik;

/// <summary>Gives a <see cref="UIGrayscale"/> one of two grey levels.</summary>
public sealed class UIVariableBindGray : UIVariableBindBool
{
    [Saved] internal int enabledGray;
    [Saved] internal int disabledGray = UIGrayscale.FullGray;
    [Saved] internal UIGrayscale? grayscale;

    protected override void OnValueChanged() => Widget(ref grayscale).OrNull()?.GrayScale = GetResult() ? enabledGray : disabledGray;
}
