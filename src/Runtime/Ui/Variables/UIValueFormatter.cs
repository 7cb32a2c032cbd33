using System.Globalization;

namespace Brennik;

/// <summary>
/// Formats the values of variables and scripts in the invariant culture, floats with seven significant digits unless a specifier says
/// otherwise. All numbers of scripts are floating-point, so one takes the specifiers of integers too, such as D2, without its fraction.
/// </summary>
internal sealed class UIValueFormatter : IFormatProvider, ICustomFormatter
{
    public static readonly UIValueFormatter Instance = new();

    public static string ToText(object value) => Instance.Format(null, value, null);

    public object? GetFormat(Type? formatType) => formatType == typeof(ICustomFormatter) ? this : null;

    public string Format(string? format, object? arg, IFormatProvider? formatProvider) => arg switch
    {
        float number when string.IsNullOrEmpty(format) => number.ToString("G7", CultureInfo.InvariantCulture),
        float or double when IsForIntegers(format) => Convert.ToDouble(arg, CultureInfo.InvariantCulture) is var number && double.IsFinite(number)
            ? ((long)number).ToString(format, CultureInfo.InvariantCulture)
            : number.ToString(CultureInfo.InvariantCulture),
        // As scripts print it, without the rounding error of 0.07 * 100.
        double number when string.IsNullOrEmpty(format) && !double.IsInteger(number) => number.ToString("G14", CultureInfo.InvariantCulture),
        IFormattable formattable => formattable.ToString(format, CultureInfo.InvariantCulture),
        _ => arg?.ToString() ?? "",
    };

    /// <summary>Whether it is the standard specifier of decimal, hexadecimal or binary integers, perhaps with a number of digits.</summary>
    private static bool IsForIntegers(string? format) =>
        format is ['D' or 'd' or 'X' or 'x' or 'B' or 'b', .. var digits] && !digits.AsSpan().ContainsAnyExceptInRange('0', '9');
}
