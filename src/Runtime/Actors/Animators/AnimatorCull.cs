/// <summary>Switches a culled actor's animator off, and restarts it from its initial states when the actor is shown again.</summary>
public sealed class AnimatorCull : Behaviour
{
    private bool hadGetAnimator;
    private Animator? animator;
    private int[]? defaultStateNames;
    private readonly Override<Behaviour, bool> culled = new(SuspendedState);

    /// <summary>Finds the animator and records its initial states, each once.</summary>
    public Animator? TryInitAnimator()
    {
        if (!hadGetAnimator && !IsDestroyed)
        {
            hadGetAnimator = true;
            animator = GetComponentInChildren<Animator>();
        }
        if (animator == null)
            return null;
        if (defaultStateNames is null && animator.Controller != null)
            defaultStateNames = [.. Enumerable.Range(0, animator.LayerCount).Select(layer => animator.GetCurrentStateInfo(layer).ShortNameHash)];
        return animator;
    }

    public void SetIsCulled(bool isCulled)
    {
        if (TryInitAnimator() is not { } found)
            return;
        if (isCulled)
        {
            culled.Set(found, true);
            return;
        }

        // Enabling restarts the animator, which would undo the resumed states if it came second.
        culled.Clear();
        ResumeAnimatorData();
    }

    /// <summary>Plays the recorded states and resets all parameters but the triggers.</summary>
    public void ResumeAnimatorData()
    {
        if (animator == null || animator.Controller == null)
            return;
        if (defaultStateNames?.Length == animator.LayerCount)
        {
            for (var layer = 0; layer < defaultStateNames.Length; layer++)
                animator.Play(defaultStateNames[layer], layer);
        }
        animator.ResetParameters();
    }

    protected override void OnCreate() => TryInitAnimator();
}
