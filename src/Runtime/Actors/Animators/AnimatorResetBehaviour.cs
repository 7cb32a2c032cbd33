/// <summary>Resets trigger parameters when its state is entered or left.</summary>
public sealed class AnimatorResetBehaviour : StateBehaviour
{
    public string[]? enterResets;
    public string[]? exitResets;

    private int[]? enterResetKeys;
    private int[]? exitResetKeys;

    public override void OnStateEnter(Animator animator, AnimatorStateInfo state, int layer) =>
        ResetAll(animator, enterResetKeys ??= AnimatorExtensions.ToHashes(enterResets));

    public override void OnStateExit(Animator animator, AnimatorStateInfo state, int layer) =>
        ResetAll(animator, exitResetKeys ??= AnimatorExtensions.ToHashes(exitResets));

    private static void ResetAll(Animator animator, int[] keys)
    {
        foreach (var key in keys)
            animator.ResetTrigger(key);
    }
}
