/// <summary>Switches a culled actor's animator off, and has it start anew when the actor is shown again.</summary>
public sealed class AnimatorCull : Behaviour
{
    private bool hadGetAnimator;
    private Animator? animator;
    private readonly Override<Behaviour, bool> culled = new(SuspendedState);

    /// <summary>Finds the animator, once.</summary>
    public Animator? TryInitAnimator()
    {
        if (!hadGetAnimator && !IsDestroyed)
        {
            hadGetAnimator = true;
            animator = Array.Find(GameObject.GetComponentsInChildren<Animator>(includeInactive: true), ShowsWithActor);
        }
        return animator.OrNull();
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

        // Enabling it first would restart it as well, and so drop the triggers that were set meanwhile.
        ResumeAnimatorData();
        culled.Clear();
    }

    /// <summary>Returns to the default states and parameters; triggers and the weights of layers stay.</summary>
    public void ResumeAnimatorData() => animator.OrNull()?.Resume();

    protected override void OnCreate() => TryInitAnimator();

    /// <summary>Whether a part shows as soon as the actor does, who may be hidden.</summary>
    private bool ShowsWithActor(Animator part)
    {
        for (var current = part.Transform; current != Transform; current = current.Parent!)
        {
            if (!current.GameObject.ActiveSelf)
                return false;
        }
        return true;
    }
}
