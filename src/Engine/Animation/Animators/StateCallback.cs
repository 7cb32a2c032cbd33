namespace Engine;

/// <summary>A call of a state's behaviours. Calls are queued while the state machines step, so that they may change the animator freely.</summary>
internal readonly record struct StateCallback(StateCallback.Kind Callback, AnimatorState State, AnimatorStateInfo Info, int Layer)
{
    public enum Kind { Enter, Update, Exit }

    public void Invoke(StateBehaviour behaviour, Animator animator)
    {
        try
        {
            if (Callback == Kind.Enter)
                behaviour.OnStateEnter(animator, Info, Layer);
            else if (Callback == Kind.Update)
                behaviour.OnStateUpdate(animator, Info, Layer);
            else
                behaviour.OnStateExit(animator, Info, Layer);
        }
        catch (Exception e)
        {
            Log.Exception(e, animator);
        }
    }
}
