namespace Brennik;

/// <summary>Gives a <see cref="LoadRawImageURL"/> its address from a string variable.</summary>
public sealed class UIVariableBindRawImageURL : UIVariableBind
{
    [Saved, VariableName(UIVariableType.String)] internal string? urlBind;
    [Saved] internal LoadRawImageURL? loadRawImage;

    private UIVariable? urlVariable;

    public override void BindVariables()
    {
        if (Subscribe(ref urlVariable, urlBind, Apply))
            Apply();
    }

    public override void UnbindVariables() => Unsubscribe(ref urlVariable, Apply);

    private void Apply()
    {
        var target = Widget(ref loadRawImage);
        if (target != null && urlVariable is not null)
            target.URL = urlVariable.GetString();
    }
}
