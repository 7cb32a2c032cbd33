using System.Globalization;

namespace Brennik;

/// <summary>Formats variable values in the invariant culture, floats with seven significant digits unless a specifier says otherwise.</summary>
internal sealed class UIValueFormatter : IFormatProvider, ICustomFormatter
{
    public static readonly UIValueFormatter Instance = new();

    public static string ToText(object value) => Instance.Format(null, value, null);

    public object? GetFormat(Type? formatType) => formatType == typeof(ICustomFormatter) ? this : null;

    public string Format(string? format, object? arg, IFormatProvider? formatProvider) => arg switch
    {
        float number when string.IsNullOrEmpty(format) => number.ToString("G7", CultureInfo.InvariantCulture),
        IFormattable formattable => formattable.ToString(format, CultureInfo.InvariantCulture),
        _ => arg?.ToString() ?? "",
    };
}
