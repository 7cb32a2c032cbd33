namespace Engine;

/// <summary>Fades everything below its object, and decides whether it can be used and hit.</summary>
[ScriptType("Engine.CanvasGroup")]
public sealed class CanvasGroup : UiBehaviour
{
    [OutlivesUse] private Tween? fade;

    /// <summary>Whether a fade made the object invisible and inactive.</summary>
    private bool isFadedOut;

    /// <summary>The <see cref="CanvasPass.Number"/> when the object last came into view or left it. Until the next pass nobody sees that.</summary>
    private long changedIn = long.MaxValue;

    /// <summary>The opacity, multiplied with that of enclosing groups.</summary>
    [Saved("alpha"), ScriptMember]
    public float Alpha
    {
        get;
        set
        {
            isFadedOut = false;
            Set(ref field, Maths.Clamp01(value));
        }
    } = 1f;

    /// <summary>Whether descendant controls accept input.</summary>
    [Saved("interactable"), ScriptMember]
    public bool Interactable { get; set => Set(ref field, value); } = true;

    /// <summary>Whether the pointer can hit anything below.</summary>
    [Saved("blocksRaycasts"), ScriptMember]
    public bool BlocksRaycasts { get; set => Set(ref field, value); } = true;

    /// <summary>Ignores the settings of enclosing groups.</summary>
    [Saved("ignoreParentGroups"), ScriptMember]
    public bool IgnoreParentGroups { get; set => Set(ref field, value); }

    /// <summary>The combined alpha of the groups on an object and its ancestors.</summary>
    public static float AlphaOf(Transform transform) => Combine(transform).Alpha;

    /// <summary>
    /// Activates the object and fades it in, or fades it out and then deactivates it, in seconds. What nobody sees changes at once, and so
    /// does what has only appeared in this frame, as with its window: scripts fill that right after they have opened it.
    /// </summary>
    /// <param name="active">The new state.</param>
    /// <param name="seconds">How long the fade takes; 0 leaves the alpha as it is.</param>
    public void FadeActive(bool active, float seconds)
    {
        var wasFading = fade is not null;
        fade?.Stop();
        fade = null;
        if (active && !GameObject.ActiveSelf)
        {
            // What nobody has seen go comes back as it was.
            if (seconds > 0f)
                Alpha = changedIn < CanvasPass.Number ? 0f : Alpha;
            GameObject.SetActive(true);
            // Something on the object may have hidden it again or begun another fade, as a panel that refuses to open.
            isFadedOut |= Alpha == 0f && !GameObject.ActiveSelf;
            if (!GameObject.ActiveSelf || fade is not null)
                return;
        }
        // A window that opens may hide its panel before the group itself is enabled.
        if (seconds > 0f && IsActiveAndEnabled && (active ? Alpha < 1f : IsRunning && changedIn < CanvasPass.Number))
            fade = Tweens.Run(value => Alpha = value, Alpha, active ? 1f : 0f, seconds, Lifetime.OfObject(this)).SetFaded().SetUiTime().OnComplete(() => EndFade(active));
        else if (wasFading || (active && seconds > 0f))
            EndFade(active);
        else if (!active)
            Hide();
    }

    /// <summary>Whether the groups on an object and above it let its controls work.</summary>
    internal static bool IsInteractable(Transform transform) => Combine(transform).IsInteractable;

    private static (float Alpha, bool IsInteractable) Combine(Transform transform)
    {
        var combined = (Alpha: 1f, IsInteractable: true);
        for (var at = transform; at != null; at = at.Parent)
        {
            if (at.GameObject.GetComponent<CanvasGroup>() is not { IsActiveAndEnabled: true } group)
                continue;
            combined = (combined.Alpha * group.Alpha, combined.IsInteractable && group.Interactable);
            if (group.IgnoreParentGroups)
                break;
        }
        return combined;
    }

    protected override void OnEnable()
    {
        // Whoever activates the object without a fade wants it to be seen.
        if (isFadedOut)
            Alpha = 1f;
        isFadedOut = false;
        changedIn = CanvasPass.Number;
        NotifyDescendants();
    }

    protected override void OnDisable()
    {
        changedIn = CanvasPass.Number;
        NotifyDescendants();
    }

    private void Set<T>(ref T field, T value)
    {
        if (Change(ref field, value) && IsRunning)
            NotifyDescendants();
    }

    private void NotifyDescendants() => Broadcast(Transform, static behaviour => behaviour.RaiseCanvasGroupChanged());

    private void EndFade(bool active)
    {
        fade = null;
        Alpha = active ? 1f : 0f;
        isFadedOut = !active;
        if (!active)
            Hide();
    }

    private void Hide()
    {
        // What was hidden already may have been so for long.
        if (GameObject.ActiveSelf || changedIn == long.MaxValue)
            changedIn = CanvasPass.Number;
        GameObject.SetActive(false);
    }
}
