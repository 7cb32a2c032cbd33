namespace Packer;

/// <summary>What a content server does wrong on purpose for one file.</summary>
public sealed record Fault
{
    /// <summary>Answers this code without the file; 0 sends the file.</summary>
    public int Status { get; init; }

    /// <summary>Ends the connection after so many bytes of the file.</summary>
    public int? CutAfter { get; init; }

    /// <summary>For how many requests this holds; then the file comes whole.</summary>
    public int Times { get; set; } = int.MaxValue;
}
