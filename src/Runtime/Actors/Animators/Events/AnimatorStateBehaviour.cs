/// <summary>Raises named events when its state is entered or left.</summary>
public sealed class AnimatorStateBehaviour : StateBehaviour
{
    public AnimatorAction[]? enterActions;
    public AnimatorAction[]? exitActions;

    public override void OnStateEnter(Animator animator, AnimatorStateInfo state, int layer) => TriggerAll(enterActions, animator, state);

    public override void OnStateExit(Animator animator, AnimatorStateInfo state, int layer) => TriggerAll(exitActions, animator, state);

    public override void OnStateSkipped(Animator animator, bool hasBegun)
    {
        AnimatorAction[] skipped = [.. hasBegun ? [] : enterActions ?? [], .. exitActions ?? []];
        Array.ForEach(skipped, action => action.Skip(animator));
    }

    private static void TriggerAll(AnimatorAction[]? actions, Animator animator, AnimatorStateInfo state)
    {
        foreach (var action in actions ?? [])
            action.TriggerAction(animator, state);
    }
}
