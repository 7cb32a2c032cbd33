/// <summary>Makes a root canvas match the screen's height if the screen is wider than its reference resolution, and else its width.</summary>
public sealed class ResolutionAdapter : Behaviour
{
    [Saved] private CanvasScaler? scaler;

    protected override void OnStart()
    {
        scaler = scaler.OrNull() ?? GetComponent<CanvasScaler>();
        if (scaler == null || GetComponent<Canvas>() is not { IsRoot: true })
            return;
        var reference = scaler.ReferenceResolution;
        scaler.Match = (float)Screen.Width / Screen.Height > reference.X / reference.Y ? 1f : 0f;
    }
}
