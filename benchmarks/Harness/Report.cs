using System.Globalization;

namespace Benchmarks;

/// <summary>The table of figures, each beside its goal if it has one.</summary>
internal static class Report
{
    private const char AtMostSign = '≤';
    private const char AtLeastSign = '≥';
    private const string Missed = "  missed";

    public static void Begin() => Write("", "measured", "goal");

    /// <summary>Whether a printed row has a goal.</summary>
    public static bool HasGoal(string row) => row.Contains(AtMostSign) || row.Contains(AtLeastSign);

    /// <summary>Whether a printed row has missed its goal.</summary>
    public static bool IsMissed(string row) => row.Contains(Missed, StringComparison.Ordinal);

    /// <param name="what">What was measured.</param>
    /// <param name="value">The figure.</param>
    /// <param name="unit">Its unit.</param>
    /// <param name="goal">What it should be at most.</param>
    /// <param name="reason">Why this machine misses the goal, if that is known.</param>
    public static void AtMost(string what, double value, string unit, double? goal = null, string reason = "") =>
        Write(what, Text(value, unit), goal is { } limit ? $"{AtMostSign} {Text(limit, unit)}{(value <= limit ? "" : Missed + reason)}" : "");

    /// <inheritdoc cref="AtMost"/>
    public static void AtLeast(string what, double value, string unit, double goal) =>
        Write(what, Text(value, unit), $"{AtLeastSign} {Text(goal, unit)}{(value >= goal ? "" : Missed)}");

    private static string Text(double value, string unit) => string.Create(CultureInfo.InvariantCulture, $"{value:#,0.##} {unit}");

    private static void Write(string what, string value, string goal) => Console.WriteLine($"  {what,-66}{value,20}   {goal}".TrimEnd());
}
