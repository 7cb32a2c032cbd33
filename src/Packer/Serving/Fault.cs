namespace Packer;

/// <summary>A fault that a content server injects for one file.</summary>
public sealed record Fault
{
    /// <summary>The HTTP status to send instead of the file; 0 sends the file.</summary>
    public int Status { get; init; }

    /// <summary>Ends the connection after so many bytes of the file.</summary>
    public int? CutAfter { get; init; }

    /// <summary>The number of requests that fail; later ones succeed.</summary>
    public int Times { get; set; } = int.MaxValue;
}
