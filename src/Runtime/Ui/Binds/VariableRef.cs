namespace Brennik;

/// <summary>One test of a variable: a boolean as it is, or a number compared with a reference.</summary>
[Saved]
public sealed class VariableRef
{
    private static readonly Logger Logger = LogSystem.GetLogger("VariableRef");

    [Saved, VariableName(UIVariableType.Boolean, UIVariableType.Integer, UIVariableType.Float)]
    internal string? variableName;

    [Saved] internal CompareModeEnum compareMode = CompareModeEnum.Equal;
    [Saved] internal int referenceInt;
    [Saved] internal float referenceFloat;
    [Saved] internal bool reverse;

    private UIVariable? variable;

    /// <summary>How a number is compared; the variable is the left operand.</summary>
    public enum CompareModeEnum { Less = 0, LessEqual = 1, Equal = 2, Great = 3, GreatEqual = 4 }

    public string? VariableName => variableName;

    public ref UIVariable? Variable => ref variable;

    /// <summary>The test's result; false without a variable or for a type that can't be tested.</summary>
    public bool GetResult()
    {
        switch (variable?.Type)
        {
            case null:
                return false;
            case UIVariableType.Boolean:
                return variable.GetBoolean() != reverse;
            case UIVariableType.Integer:
                return Compare(variable.Int64Value, referenceInt, variable.Int64Value == referenceInt) != reverse;
            case UIVariableType.Float:
                return Compare(variable.GetFloat(), referenceFloat, Maths.IsNear(variable.GetFloat(), referenceFloat)) != reverse;
            default:
                Logger.LogError("Variable {0} type is {1}, does not support this variable type.", variable.Name, variable.Type);
                return false;
        }
    }

    private bool Compare(double value, double reference, bool isEqual) => compareMode switch
    {
        CompareModeEnum.Less => value < reference,
        CompareModeEnum.LessEqual => value <= reference,
        CompareModeEnum.Equal => isEqual,
        CompareModeEnum.Great => value > reference,
        CompareModeEnum.GreatEqual => value >= reference,
        _ => false,
    };
}
