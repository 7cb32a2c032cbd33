namespace Brennik;

/// <summary>Makes a control interactable while the tests hold.</summary>
public sealed class UIVariableBindInteractable : UIVariableBindBool
{
    [Saved] internal Selectable? selectable;

    protected override void OnValueChanged() => Widget(ref selectable).OrNull()?.Interactable = GetResult();
}
