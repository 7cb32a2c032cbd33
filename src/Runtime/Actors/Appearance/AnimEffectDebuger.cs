/// <summary>Poses a model at a chosen moment of an animation state, for placing effects.</summary>
public sealed class AnimEffectDebuger : Behaviour
{
    public Animator? m_animator;
    public string AnimName = "stand";

    /// <summary>The normalized time within the state.</summary>
    public float AnimTime;

    /// <summary>Shows the pose. Authoring tools call this; the game doesn't.</summary>
    public void OnDrawGizmos()
    {
        m_animator = m_animator.OrNull() ?? GetComponent<Animator>();
        if (m_animator == null)
            return;
        m_animator.Play(AnimName, layer: 0, AnimTime);
        m_animator.Update(0f);
    }

    protected override void OnStart() => m_animator = GetComponent<Animator>();
}
