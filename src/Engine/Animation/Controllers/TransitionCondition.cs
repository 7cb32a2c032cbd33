using System.Globalization;

namespace Engine;

/// <summary>A parsed comparison of a parameter with a constant. Booleans and triggers are compared with 0.</summary>
internal readonly record struct TransitionCondition(int Parameter, TransitionCondition.Comparison Operator, double Operand, bool IsTrigger)
{
    /// <summary>In the order of <see cref="Comparison"/>; the longer symbols come first, since they contain the shorter ones.</summary>
    private static readonly string[] Symbols = ["==", "!=", "<=", ">=", "<", ">"];

    public enum Comparison { Equal, NotEqual, LessOrEqual, GreaterOrEqual, Less, Greater }

    /// <summary>Parses "name", "!name" or "name operator number"; reports a problem and returns null otherwise.</summary>
    public static TransitionCondition? Parse(string text, AnimatorController controller, Action<string> report)
    {
        var name = text.Trim();
        var comparison = name.StartsWith('!') ? Comparison.Equal : Comparison.NotEqual;
        var operand = 0.0;
        var symbol = Array.FindIndex(Symbols, text.Contains);
        if (symbol < 0)
        {
            name = name.TrimStart('!');
        }
        else
        {
            var sides = text.Split(Symbols[symbol], 2, StringSplitOptions.TrimEntries);
            (name, comparison) = (sides[0], (Comparison)symbol);
            if (!double.TryParse(sides[1], CultureInfo.InvariantCulture, out operand))
            {
                report($"the condition '{text}' doesn't compare with a number");
                return null;
            }
        }

        var index = controller.FindParameter(name, report);
        if (index < 0)
            return null;
        var type = controller.Parameters[index].Type;

        // Float parameters hold rounded values, which must compare equal to the same constant.
        operand = type == AnimatorParameterType.Float ? (float)operand : operand;
        return new TransitionCondition(index, comparison, operand, type == AnimatorParameterType.Trigger);
    }

    public bool Holds(double[] parameters)
    {
        var value = parameters[Parameter];
        return Operator switch
        {
            Comparison.Equal => value == Operand,
            Comparison.NotEqual => value != Operand,
            Comparison.LessOrEqual => value <= Operand,
            Comparison.GreaterOrEqual => value >= Operand,
            Comparison.Less => value < Operand,
            _ => value > Operand,
        };
    }
}
