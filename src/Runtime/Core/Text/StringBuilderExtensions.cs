using System.Globalization;
using System.Text;

namespace Brennik;

/// <summary>Appends numbers without allocating strings, for displays that change in every frame.</summary>
public static class StringBuilderExtensions
{
    private const string Digits = "0123456789ABCDEF";
    private const int DefaultDecimalPlaces = 5;
    private const char DefaultPadChar = '0';

    /// <summary>Above this a float is written in scientific notation.</summary>
    private const float MaxFixedPoint = 1e18f;

    /// <param name="builder">Where the number goes.</param>
    /// <param name="value">The number.</param>
    /// <param name="padAmount">The least number of digits.</param>
    /// <param name="padChar">The padding character.</param>
    /// <param name="baseVal">From 2 to 16.</param>
    public static StringBuilder Concat(this StringBuilder builder, uint value, int padAmount = 0, char padChar = DefaultPadChar, uint baseVal = 10) =>
        AppendDigits(builder, value, padAmount, padChar, baseVal);

    /// <inheritdoc cref="Concat(StringBuilder, uint, int, char, uint)"/>
    public static StringBuilder Concat(this StringBuilder builder, int value, int padAmount = 0, char padChar = DefaultPadChar, uint baseVal = 10)
    {
        if (value < 0)
            builder.Append('-');
        return AppendDigits(builder, (ulong)Math.Abs((long)value), padAmount, padChar, baseVal);
    }

    /// <summary>Appends the number rounded to some decimals, halves away from zero; the padding applies to the integer part.</summary>
    public static StringBuilder Concat(
        this StringBuilder builder, float value, int decimalPlaces = DefaultDecimalPlaces, int padAmount = 0, char padChar = DefaultPadChar)
    {
        if (!(MathF.Abs(value) < MaxFixedPoint))
            return builder.Append(CultureInfo.InvariantCulture, $"{value}");
        var rounded = Math.Round((decimal)Math.Abs((double)value), decimalPlaces, MidpointRounding.AwayFromZero);
        if (value < 0f && (decimalPlaces > 0 || rounded != 0m))
            builder.Append('-');
        AppendDigits(builder, (ulong)rounded, padAmount, padChar, 10);
        if (decimalPlaces == 0)
            return builder;
        builder.Append('.');
        for (var rest = rounded % 1m; decimalPlaces > 0; decimalPlaces--)
        {
            rest *= 10m;
            builder.Append(Digits[(int)rest]);
            rest %= 1m;
        }
        return builder;
    }

    private static StringBuilder AppendDigits(StringBuilder builder, ulong value, int padAmount, char padChar, uint baseVal)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(baseVal, 2u);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(baseVal, 16u);
        Span<char> digits = stackalloc char[64];
        var first = digits.Length;
        do
        {
            digits[--first] = Digits[(int)(value % baseVal)];
            value /= baseVal;
        }
        while (value > 0);
        var written = digits[first..];
        return builder.Append(padChar, Math.Max(padAmount - written.Length, 0)).Append(written);
    }
}
