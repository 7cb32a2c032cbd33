namespace Player.Device;

/// <summary>A box with a text and one or two buttons.</summary>
internal sealed class DeviceQuestion(string title, string message)
{
    public string Title { get; } = title;

    public string Message { get; } = message;

    public required (string Label, Action Action) Yes { get; init; }

    public (string Label, Action Action)? No { get; init; }
}
