namespace Player.Device;

/// <summary>A message box with one or two buttons.</summary>
internal sealed class DeviceDialog(string title, string message)
{
    public string Title { get; } = title;

    public string Message { get; } = message;

    public required (string Label, Action Action) Yes { get; init; }

    public (string Label, Action Action)? No { get; init; }
}
