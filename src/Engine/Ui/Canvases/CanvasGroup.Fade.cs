namespace Engine;

// Showing and hiding the object with a fade.
public sealed partial class CanvasGroup
{
    [OutlivesUse] private Tween? fade;

    /// <summary>Whether a fade made the object invisible and inactive.</summary>
    private bool isFadedOut;

    /// <summary>
    /// Activates the object and fades it in, or fades it out and then deactivates it, in seconds. What can't be
    /// seen changes at once.
    /// </summary>
    /// <param name="active">The new state.</param>
    /// <param name="seconds">How long the fade takes; 0 leaves the alpha as it is.</param>
    /// <param name="atOnce">Skips to the end, for a group that nobody has seen yet.</param>
    public void FadeActive(bool active, float seconds, bool atOnce = false)
    {
        var (wasFading, alpha) = (fade is not null, Alpha);
        fade?.Stop();
        fade = null;
        if (active)
        {
            GameObject.SetActive(true);
            // Something on the object may have begun another fade, as a panel that refuses to open.
            if (fade is not null)
                return;
        }
        if (seconds <= 0f && !wasFading)
        {
            GameObject.SetActive(active);
            return;
        }
        if (seconds <= 0f || atOnce || !IsActiveAndEnabled)
        {
            EndFade(active);
            return;
        }
        Alpha = alpha;
        fade = Tweens.Run(value => Alpha = value, alpha, active ? 1f : 0f, seconds, Lifetime.OfObject(this)).SetFaded().SetUiTime().OnComplete(() => EndFade(active));
    }

    private void EndFade(bool active)
    {
        fade = null;
        Alpha = active ? 1f : 0f;
        isFadedOut = !active;
        if (!active)
            GameObject.SetActive(false);
    }
}
