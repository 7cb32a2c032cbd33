namespace Engine;

// Cross-fading of the tint that multiplies the graphic's own colour.
public abstract partial class Graphic
{
    private static readonly List<Graphic> Fading = [];

    private Color fadeFrom;
    private Color fadeTo;
    private float fadeTime;
    private float fadeLength;

    /// <summary>Fades the tint to a colour over the given seconds of unscaled time.</summary>
    [ScriptMember]
    public void FadeTint(Color color, float seconds)
    {
        Fading.Remove(this);
        if (seconds <= 0f || !IsRunning)
        {
            CanvasItem.Tint = color;
            return;
        }
        if (CanvasItem.Tint == color)
            return;
        (fadeFrom, fadeTo, fadeTime, fadeLength) = (CanvasItem.Tint, color, 0f, seconds);
        Fading.Add(this);
    }

    /// <summary>Fades the tint's alpha to a value over the given seconds of unscaled time.</summary>
    [ScriptMember]
    public void FadeAlpha(float alpha, float seconds) => FadeTint(CanvasItem.Tint with { A = alpha }, seconds);

    internal static void StepFades(float seconds)
    {
        for (var i = Fading.Count - 1; i >= 0; i--)
        {
            var graphic = Fading[i];
            // A hidden graphic skips to the end, so that it doesn't come back half faded.
            graphic.fadeTime = graphic.IsRunning ? graphic.fadeTime + Tweens.StepOf(seconds, graphic.fadeLength) : graphic.fadeLength;
            graphic.CanvasItem.Tint = Color.Lerp(graphic.fadeFrom, graphic.fadeTo, graphic.fadeTime / graphic.fadeLength);
            if (graphic.fadeTime >= graphic.fadeLength)
                Fading.RemoveAt(i);
        }
    }
}
