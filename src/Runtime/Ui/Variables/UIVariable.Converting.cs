/*
 * Turns a bool, long, double, float or string into the type that the variable already has, then
 * stores it through Store or StoreFloat. Each public overload passes its argument and one of the
 * two events to a Convert overload, which picks the slot by type; the bool and double versions can
 * hand over to the long or float ones. The event follows the write, and only if the converted
 * value differs from the slot: after 5 has made a Boolean variable true, 7 raises nothing.
 */
using System.Globalization;

namespace Brennik;

// Writes that convert their argument to the variable's type. Asset variables ignore them.
public sealed partial class UIVariable
{
    /// <summary>Up to this magnitude a Lua number holds every integer exactly.</summary>
    private const long MaxExactInteger = 1L << 53;

    /// <summary><see cref="ValueObject"/> for scripts, which get integers as plain numbers wherever that is exact.</summary>
    [ScriptMember(nameof(ValueObject))]
    public object? ScriptValue =>
        type == UIVariableType.Integer && integerValue is >= -MaxExactInteger and <= MaxExactInteger ? (double)integerValue : ValueObject;

    [ScriptMember] public void InitValue(bool value) => Convert(value, OnValueInitialized);

    [ScriptMember] public void InitValue(double value) => Convert(value, OnValueInitialized);

    [ScriptMember] public void InitValue(long value) => Convert(value, OnValueInitialized);

    /// <summary>
    /// Stays in single precision, so 3f on a String variable goes through UIValueFormatter, while
    /// the double 3.0 takes the long route.
    /// </summary>
    public void InitValue(float value) => Convert(value, OnValueInitialized);

    /// <exception cref="FormatException">The string can't be parsed as the variable's type; the value is unchanged.</exception>
    [ScriptMember] public void InitValue(string? value) => Convert(value, OnValueInitialized);

    /// <summary>
    /// Goes by way of text, so the parsing rules apply: a boxed 2.5 on an Integer variable throws
    /// FormatException, where the double overload stores 2.
    /// </summary>
    [ScriptMember] public void InitValue(object value) => Convert(value.ToString(), OnValueInitialized);

    [ScriptMember] public void SetValue(bool value) => Convert(value, OnValueChanged);

    [ScriptMember] public void SetValue(double value) => Convert(value, OnValueChanged);

    [ScriptMember] public void SetValue(long value) => Convert(value, OnValueChanged);

    public void SetValue(float value) => Convert(value, OnValueChanged);

    /// <exception cref="FormatException">The string can't be parsed as the variable's type; the value is unchanged.</exception>
    [ScriptMember] public void SetValue(string? value) => Convert(value, OnValueChanged);

    [ScriptMember] public void SetValue(object value) => Convert(value.ToString(), OnValueChanged);

    private void Convert(bool value, Action? changed)
    {
        // Text needs its own case to read True or False; the other types share the long route as 1
        // or 0.
        if (type == UIVariableType.String)
            Store(ref stringValue, value.ToString(), changed);
        else
            Convert(value ? 1L : 0L, changed);
    }

    private void Convert(long value, Action? changed)
    {
        switch (type)
        {
            case UIVariableType.Boolean:
                Store(ref booleanValue, value != 0, changed);
                break;
            case UIVariableType.Integer:
                Store(ref integerValue, value, changed);
                break;
            case UIVariableType.Float:
                // The implicit conversion to float rounds above 2^24: 16777217 is stored as
                // 16777216.
                StoreFloat(value, changed);
                break;
            case UIVariableType.String:
                Store(ref stringValue, value.ToString(CultureInfo.InvariantCulture), changed);
                break;
        }
    }

    // A script's integer must not pass through single precision, which would change amounts above 2^24.
    private void Convert(double value, Action? changed)
    {
        // The casts choose the overload. An Integer variable takes the long route for any input,
        // so 2.7 is cut to 2. Other types take it for whole numbers up to 2^53, so a String
        // variable shows 16777217 in full.
        if (type == UIVariableType.Integer || (double.IsInteger(value) && Math.Abs(value) <= MaxExactInteger))
            Convert((long)value, changed);
        else
            Convert((float)value, changed);
    }

    private void Convert(float value, Action? changed)
    {
        switch (type)
        {
            case UIVariableType.Boolean:
                // Whatever IsNear counts as zero becomes false, whereas the long route tests for
                // exactly zero.
                Store(ref booleanValue, !Maths.IsNear(value, 0f), changed);
                break;
            case UIVariableType.Integer:
                // Reached only from the float overloads, as the double route sends Integer
                // variables to long. The cast cuts towards zero: -2.7 becomes -2.
                Store(ref integerValue, (long)value, changed);
                break;
            case UIVariableType.Float:
                StoreFloat(value, changed);
                break;
            case UIVariableType.String:
                Store(ref stringValue, UIValueFormatter.ToText(value), changed);
                break;
        }
    }

    private void Convert(string? value, Action? changed)
    {
        switch (type)
        {
            case UIVariableType.Boolean:
                // Null counts as false. Other text must be True or False, in any letter case; 1
                // throws.
                Store(ref booleanValue, value is not null && bool.Parse(value), changed);
                break;
            case UIVariableType.Integer:
                // Digits beyond the range of long throw OverflowException, not FormatException.
                // Parsing ends before Store is called, so a failure raises no event.
                Store(ref integerValue, long.Parse(value ?? "", CultureInfo.InvariantCulture), changed);
                break;
            case UIVariableType.Float:
                // This style allows an exponent but no group separators: 1e3 is 1000, and 1,000
                // throws.
                StoreFloat(float.Parse(value ?? "", NumberStyles.Float, CultureInfo.InvariantCulture), changed);
                break;
            case UIVariableType.String:
                Store(ref stringValue, value, changed);
                break;
        }
    }
}
