namespace Engine;

/// <summary>One state machine of a controller. Its pose is blended over those of the layers before it.</summary>
[Saved]
public sealed class AnimatorLayer
{
    public string Name = "";

    /// <summary>The initial weight. The first layer always counts fully.</summary>
    public float Weight = 1f;

    /// <summary>Names of the bones that, with their descendants, the layer moves; null for all.</summary>
    public string[]? Mask;

    /// <summary>The name of the state that the layer starts in; the first one if this is empty.</summary>
    public string DefaultState = "";

    public AnimatorState[] States = [];

    /// <summary>Transitions that are tested in every state, before its own, and that may interrupt a cross-fade.</summary>
    public AnimatorTransition[] AnyState = [];

    private readonly Dictionary<int, AnimatorState> statesByHash = [];

    /// <summary>Null for a layer without states.</summary>
    internal AnimatorState? Start { get; private set; }

    internal AnimatorState? FindState(int nameHash) => statesByHash.GetValueOrDefault(nameHash);

    /// <summary>Resolves the names of states and parameters, and drops what can't be resolved.</summary>
    internal void Link(AnimatorController controller, Action<string> report)
    {
        States = AnimatorController.WithoutNulls(States);
        statesByHash.Clear();
        foreach (var state in States)
        {
            state.NameHash = Animator.StringToHash(state.Name);
            if (!statesByHash.TryAdd(state.NameHash, state))
                report($"the layer '{Name}' has two states called '{state.Name}'");
        }

        foreach (var state in States)
            state.Link(controller, this, report);
        AnyState = LinkTransitions(AnyState, controller, report);
        Start = string.IsNullOrEmpty(DefaultState) ? null : FindState(DefaultState, report);
        Start ??= States.FirstOrDefault();
    }

    internal AnimatorTransition[] LinkTransitions(AnimatorTransition[] transitions, AnimatorController controller, Action<string> report) =>
        Array.FindAll(AnimatorController.WithoutNulls(transitions), transition => transition.TryLink(controller, this, report));

    internal AnimatorState? FindState(string name, Action<string> report)
    {
        var state = FindState(Animator.StringToHash(name));
        if (state is null)
            report($"the layer '{Name}' has no state '{name}'");
        return state;
    }
}
