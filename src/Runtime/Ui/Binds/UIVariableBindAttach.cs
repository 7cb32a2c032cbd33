namespace Brennik;

/// <summary>Resolves an asset variable, so that a wrong name is reported, but shows nothing: attaching is up to the scripts.</summary>
public sealed class UIVariableBindAttach : UIVariableBind
{
    private static readonly Action IgnoreChange = static () => { };

    [Saved, VariableName(UIVariableType.Asset)] internal string? assetBind;

    private UIVariable? assetVariable;

    public override void BindVariables() => Subscribe(ref assetVariable, assetBind, IgnoreChange);

    public override void UnbindVariables() => Unsubscribe(ref assetVariable, IgnoreChange);
}
