namespace Engine;

// Showing and hiding the object with a fade.
public sealed partial class CanvasGroup
{
    private static readonly List<CanvasGroup> Fading = [];

    private float fadeFrom;
    private float fadeTo;
    private float fadeTime;
    private float fadeLength;

    /// <summary>Whether a fade made the object invisible and inactive.</summary>
    private bool isFadedOut;

    /// <summary>
    /// Activates the object and fades it in, or fades it out and then deactivates it, in seconds of unscaled time. What can't be
    /// seen changes at once.
    /// </summary>
    /// <param name="active">The new state.</param>
    /// <param name="seconds">How long the fade takes; 0 leaves the alpha as it is.</param>
    /// <param name="atOnce">Skips to the end, for a group that nobody has seen yet.</param>
    public void FadeActive(bool active, float seconds, bool atOnce = false)
    {
        var (wasFading, alpha) = (Fading.Remove(this), Alpha);
        if (active)
        {
            GameObject.SetActive(true);
            // Something on the object may have begun another fade, as a panel that refuses to open.
            if (Fading.Contains(this))
                return;
        }
        if (seconds <= 0f && !wasFading)
        {
            GameObject.SetActive(active);
            return;
        }
        (fadeFrom, fadeTo, fadeTime, fadeLength) = (alpha, active ? 1f : 0f, 0f, seconds);
        if (seconds <= 0f || atOnce || !IsActiveAndEnabled)
        {
            EndFade();
            return;
        }
        Alpha = alpha;
        Fading.Add(this);
    }

    internal static void StepFades(float seconds)
    {
        for (var i = Fading.Count - 1; i >= 0; i--)
        {
            // Deactivating an object may end other fades.
            if (i >= Fading.Count)
                continue;
            var group = Fading[i];
            group.fadeTime += Tweens.StepOf(seconds, group.fadeLength);
            // A window that is closed in the middle of a fade must not come back half faded.
            if (group.IsRunning && group.fadeTime < group.fadeLength)
            {
                group.Alpha = Maths.Lerp(group.fadeFrom, group.fadeTo, group.fadeTime / group.fadeLength);
                continue;
            }
            Fading.RemoveAt(i);
            if (group != null)
                group.EndFade();
        }
    }

    private void EndFade()
    {
        Alpha = fadeTo;
        isFadedOut = fadeTo <= 0f;
        if (isFadedOut)
            GameObject.SetActive(false);
    }
}
