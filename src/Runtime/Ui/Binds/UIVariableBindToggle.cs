namespace Brennik;

/// <summary>Turns a toggle on while the tests hold; the toggle raises its own change event.</summary>
public sealed class UIVariableBindToggle : UIVariableBindBool
{
    [Saved] internal Toggle? toggle;

    protected override void OnValueChanged() => Widget(ref toggle).OrNull()?.IsOn = GetResult();
}
