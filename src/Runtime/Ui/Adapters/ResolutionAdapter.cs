/// <summary>Makes a root canvas match the screen's height if the screen is wider than its reference resolution, and else its width.</summary>
public sealed class ResolutionAdapter : Behaviour
{
    [Saved] private CanvasScaler? scaler;

    private (int Width, int Height) adaptedTo;

    protected override void OnStart() => scaler = scaler.OrNull() ?? GetComponent<CanvasScaler>();

    protected override void OnFrame()
    {
        if (adaptedTo == (Screen.Width, Screen.Height))
            return;
        adaptedTo = (Screen.Width, Screen.Height);
        if (scaler == null || GetComponent<Canvas>() is not { IsRoot: true })
            return;
        var reference = scaler.ReferenceResolution;
        scaler.Match = (float)Screen.Width / Screen.Height > reference.X / reference.Y ? 1f : 0f;
    }
}
