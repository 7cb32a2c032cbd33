namespace Engine;

/// <summary>
/// Code attached to a state of a controller. Each animator clones the saved fields into an instance of its own, and calls that in
/// the animation step. During a cross-fade both states are updated: the target is entered at its start, the source left at its end.
/// </summary>
[Saved]
public abstract class StateBehaviour
{
    public virtual void OnStateEnter(Animator animator, AnimatorStateInfo state, int layer)
    {
    }

    /// <summary>Called in every update of the state, including the one in which it is entered.</summary>
    public virtual void OnStateUpdate(Animator animator, AnimatorStateInfo state, int layer)
    {
    }

    public virtual void OnStateExit(Animator animator, AnimatorStateInfo state, int layer)
    {
    }

    /// <summary>
    /// Called in place of the others when the state ends unseen, such as on a hidden object, or when the animator would have come through it
    /// since then.
    /// </summary>
    /// <param name="animator">The animator.</param>
    /// <param name="hasBegun">Whether the state had been entered.</param>
    public virtual void OnStateSkipped(Animator animator, bool hasBegun)
    {
    }
}
