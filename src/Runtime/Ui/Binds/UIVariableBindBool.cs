namespace Brennik;

/// <summary>The base of binds that reduce several variable tests to one boolean.</summary>
public abstract class UIVariableBindBool : UIVariableBind
{
    [Saved] internal BooleanLogic booleanLogic;
    [Saved] internal VariableRef?[]? variables;

    /// <summary>How the tests are combined.</summary>
    public enum BooleanLogic { And = 0, Or = 1 }

    private protected override string LoggerName => nameof(UIVariableBindBool);

    public override void BindVariables()
    {
        foreach (var test in variables ?? [])
        {
            if (test is not null)
                Subscribe(ref test.Variable, test.VariableName, OnValueChanged);
        }
        OnValueChanged();
    }

    public override void UnbindVariables()
    {
        foreach (var test in variables ?? [])
        {
            if (test is not null)
                Unsubscribe(ref test.Variable, OnValueChanged);
        }
    }

    /// <summary>Applies <see cref="GetResult"/> to the widget.</summary>
    protected abstract void OnValueChanged();

    /// <summary>Evaluates the tests with short-circuiting; false if there is no array of tests at all.</summary>
    protected bool GetResult()
    {
        if (variables is null)
            return false;
        var decisive = booleanLogic == BooleanLogic.Or;
        foreach (var test in variables)
        {
            if (test is not null && test.GetResult() == decisive)
                return decisive;
        }
        return !decisive;
    }
}
