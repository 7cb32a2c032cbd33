namespace Engine;

// Cross-fading of the tint that multiplies the graphic's own colour.
public abstract partial class Graphic
{
    [OutlivesUse] private Tween? fade;

    /// <summary>Fades the tint to a colour over the given seconds of unscaled time.</summary>
    [ScriptMember]
    public void FadeTint(Color color, float seconds)
    {
        fade?.Stop();
        if (seconds <= 0f || !IsRunning)
            CanvasItem.Tint = color;
        else if (CanvasItem.Tint != color)
            fade = Tweens.Run(tint => CanvasItem.Tint = tint, CanvasItem.Tint, color, seconds, Lifetime.OfObject(this)).SetFaded().SetRealTime();
    }

    /// <summary>Fades the tint's alpha to a value over the given seconds of unscaled time.</summary>
    [ScriptMember]
    public void FadeAlpha(float alpha, float seconds) => FadeTint(CanvasItem.Tint with { A = alpha }, seconds);
}
