namespace Brennik;

/// <summary>Gives a graphic and its shadow one of two colours.</summary>
public sealed class UIVariableBindColor : UIVariableBindBool
{
    [Saved] internal Color enabledColor = Color.White;
    [Saved] internal Color disabledColor = new(0.5f, 0.5f, 0.5f);
    [Saved] internal Graphic? graphic;
    [Saved] internal Shadow? shadow;
    [Saved] internal Color shadowColor;

    protected override void OnValueChanged()
    {
        var result = GetResult();
        Widget(ref graphic).OrNull()?.Color = result ? enabledColor : disabledColor;

        var isFirstSearch = shadow == null;
        var effect = Widget(ref shadow);
        if (effect == null)
            return;
        if (isFirstSearch)
            shadowColor = effect.EffectColor;
        effect.EffectColor = result ? shadowColor : disabledColor;
    }
}
