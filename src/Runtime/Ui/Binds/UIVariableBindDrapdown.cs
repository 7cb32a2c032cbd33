namespace Brennik;

/// <summary>Selects the option of a dropdown by an integer variable.</summary>
public sealed class UIVariableBindDrapdown : UIVariableBind
{
    [Saved, VariableName(UIVariableType.Integer)] internal string? valueBind;
    [Saved] internal Dropdown? dropdown;

    private UIVariable? valueVariable;

    public override void BindVariables()
    {
        if (Subscribe(ref valueVariable, valueBind, Apply))
            Apply();
    }

    public override void UnbindVariables() => Unsubscribe(ref valueVariable, Apply);

    private void Apply()
    {
        var target = Widget(ref dropdown);
        if (target != null && valueVariable is not null)
            target.Value = valueVariable.GetInteger();
    }
}
