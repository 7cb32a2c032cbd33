using System.Numerics;

namespace Player.Device;

/// <summary>A message box with one or two buttons, and perhaps photos to choose from.</summary>
internal sealed class DeviceDialog(string title, string message)
{
    public string Title { get; } = title;

    public string Message { get; } = message;

    public PhotoGrid? Photos { get; init; }

    public required (string Label, Action Action) Yes { get; init; }

    public (string Label, Action Action)? No { get; init; }

    /// <summary>How long it has been on the screen.</summary>
    public float SecondsShown { get; set; }

    /// <summary>How far a long text is scrolled.</summary>
    public Vector2 Scroll { get; set; }
}
