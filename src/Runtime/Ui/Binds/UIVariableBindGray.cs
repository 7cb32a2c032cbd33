namespace Brennik;

/// <summary>Gives a <see cref="UIGrayscale"/> one of two grey levels.</summary>
public sealed class UIVariableBindGray : UIVariableBindBool
{
    [Saved] internal int enabledGray;
    [Saved] internal int disabledGray = UIGrayscale.FullGray;
    [Saved] internal UIGrayscale? grayscale;

    protected override void OnValueChanged()
    {
        var target = Widget(ref grayscale);
        if (target != null)
            target.GrayScale = GetResult() ? enabledGray : disabledGray;
    }
}
