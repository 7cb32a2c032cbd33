/// <summary>
/// Switches a culled actor's animator off. Shown again, it has its default parameters and the states that it was in when this component was
/// first needed in the present use.
/// </summary>
public sealed class AnimatorCull : Behaviour
{
    private bool hadGetAnimator;
    private Animator? animator;

    /// <summary>The hash of a state's name for each layer; empty until there is an animator with a controller.</summary>
    private readonly List<int> defaultStateNames = [];
    private readonly Override<Behaviour, bool> culled = new(SuspendedState);

    /// <summary>Finds the animator, once, and notes its states, once in each use.</summary>
    public Animator? TryInitAnimator()
    {
        if (!hadGetAnimator && !IsDestroyed)
        {
            hadGetAnimator = true;
            animator = Array.Find(GameObject.GetComponentsInChildren<Animator>(includeInactive: true), ShowsWithActor);
        }
        if (animator != null && defaultStateNames.Count == 0)
        {
            for (var layer = 0; layer < animator.LayerCount; layer++)
                defaultStateNames.Add(animator.GetCurrentStateInfo(layer).ShortNameHash);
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

    /// <summary>Returns to the noted states and the default parameters; triggers and the weights of layers stay.</summary>
    public void ResumeAnimatorData() => animator.OrNull()?.Resume(defaultStateNames);

    protected override void OnCreate() => TryInitAnimator();

    protected override void OnFreed() => defaultStateNames.Clear();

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
