namespace Engine;

// A tint over the graphic's own colour, which can change little by little.
public abstract partial class Graphic
{
    private static readonly List<Graphic> Fading = [];

    private Color fadeFrom;
    private Color fadeTo;
    private float fadeTime;
    private float fadeLength;

    /// <summary>Leads the tint to a colour within some seconds, whatever the time scale is.</summary>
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

    /// <summary>Leads the tint's alpha to a value within some seconds.</summary>
    [ScriptMember]
    public void FadeAlpha(float alpha, float seconds) => FadeTint(CanvasItem.Tint with { A = alpha }, seconds);

    internal static void StepFades(float seconds)
    {
        for (var i = Fading.Count - 1; i >= 0; i--)
        {
            var graphic = Fading[i];
            graphic.fadeTime += seconds;
            graphic.CanvasItem.Tint = Color.Lerp(graphic.fadeFrom, graphic.fadeTo, graphic.fadeTime / graphic.fadeLength);
            if (graphic.fadeTime >= graphic.fadeLength || !graphic.IsRunning)
                Fading.RemoveAt(i);
        }
    }
}
