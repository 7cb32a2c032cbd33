using System.Numerics;

namespace Engine;

/// <summary>Fades everything below its object, and decides whether it can be used and hit.</summary>
[ScriptType("Engine.CanvasGroup")]
public sealed partial class CanvasGroup : UiBehaviour
{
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
        NotifyDescendants();
    }

    protected override void OnDisable() => NotifyDescendants();

    private void Set<T>(ref T field, T value)
    {
        if (Change(ref field, value) && IsRunning)
            NotifyDescendants();
    }

    private void NotifyDescendants() => Broadcast(Transform, static behaviour => behaviour.RaiseCanvasGroupChanged());
}
