/*
 * Collects the rows that the parent process reads from its children, judging them only by the text
 * that Report put in, and prints the totals at the end.
 */
namespace Benchmarks;

/// <summary>The closing lines of a run: how many goals were met, the rows that missed theirs, and the benchmarks that failed.</summary>
internal sealed class Summary
{
    private readonly List<(string Heading, string Row)> missed = [];
    private readonly List<string> failed = [];
    private int goals;

    public bool HasFailures => failed.Count > 0;

    public void AddRow(string heading, string row)
    {
        if (Report.HasGoal(row))
            goals++;
        if (Report.IsMissed(row))
            missed.Add((heading, row));
    }

    public void AddFailure(string heading) => failed.Add(heading);

    public void Write()
    {
        Console.WriteLine();
        // A missed row also carries the sign of a goal, so this can't go below zero: 12 goals with
        // 2 missed give "10 of 12".
        Console.WriteLine($"{goals - missed.Count} of {goals} goals met.{(missed.Count > 0 ? " Missed:" : "")}");
        foreach (var benchmark in missed.GroupBy(miss => miss.Heading, miss => miss.Row))
        {
            Console.WriteLine(benchmark.Key);
            foreach (var row in benchmark)
                Console.WriteLine(row);
        }
        if (HasFailures)
            Console.WriteLine($"Failed, so not all of their goals were measured: {string.Join(", ", failed)}");
    }
}
