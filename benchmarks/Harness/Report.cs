using System.Globalization;

namespace Benchmarks;

/// <summary>The table of figures, each beside its goal if it has one.</summary>
internal static class Report
{
    public static void Begin() => Write("", "measured", "goal");

    /// <param name="what">What was measured.</param>
    /// <param name="value">The figure.</param>
    /// <param name="unit">Its unit.</param>
    /// <param name="goal">What it should be at most.</param>
    public static void AtMost(string what, double value, string unit, double? goal = null) =>
        Write(what, Text(value, unit), goal is { } limit ? $"≤ {Text(limit, unit)}{(value <= limit ? "" : "  missed")}" : "");

    /// <inheritdoc cref="AtMost"/>
    public static void AtLeast(string what, double value, string unit, double goal) =>
        Write(what, Text(value, unit), $"≥ {Text(goal, unit)}{(value >= goal ? "" : "  missed")}");

    private static string Text(double value, string unit) => string.Create(CultureInfo.InvariantCulture, $"{value:#,0.##} {unit}");

    private static void Write(string what, string value, string goal) => Console.WriteLine($"  {what,-66}{value,20}   {goal}".TrimEnd());
}
