namespace Engine;

/// <summary>One animator's run of a controller: parameter values, layers and clones of the state behaviours.</summary>
internal sealed class ControllerInstance
{
    private readonly Animator animator;
    private readonly Queue<StateCallback> callbacks = new();

    /// <summary>The states whose behaviours have been told that they were entered, and not yet that they have ended.</summary>
    private readonly HashSet<AnimatorState> begun = [];

    public ControllerInstance(Animator animator, AnimatorControllerAsset asset, AnimatorController graph)
    {
        this.animator = animator;
        Asset = asset;
        Graph = graph;
        Values = new double[graph.Parameters.Length];
        Layers = [.. graph.Layers.Select((layer, index) => new LayerPlayback(this, layer, index))];
        using var map = CloneMap.Take();
        Behaviours =
        [
            .. graph.Layers.SelectMany(static layer => layer.States).SelectMany(static state => state.Behaviours)
                .Select(behaviour => (StateBehaviour)SavedType.Of(behaviour.GetType()).Clone(behaviour, map)),
        ];
        Restart();
    }

    public AnimatorControllerAsset Asset { get; }

    public AnimatorController Graph { get; }

    /// <summary>The parameter values; a double holds floats and integers alike without loss.</summary>
    public double[] Values { get; }

    public LayerPlayback[] Layers { get; }

    public StateBehaviour[] Behaviours { get; }

    /// <summary>Whether the animator has started anew, and hasn't come to its first step since.</summary>
    public bool StartsOver { get; private set; }

    /// <param name="states">
    /// The hashes of the states to return to, one for each layer; with any other number each layer stays in its state. Triggers and the weights of
    /// the layers stay then, too.
    /// </param>
    public void Restart(List<int>? states = null)
    {
        StartsOver = animator.HasPlayed;
        if (!StartsOver)
            begun.Clear();
        DropCallbacks();
        for (var i = 0; i < Layers.Length; i++)
        {
            if (states is null)
                Layers[i].Restart();
            else
                Layers[i].Resume(states.Count == Layers.Length ? states[i] : 0);
        }
        for (var i = 0; i < Values.Length; i++)
        {
            var parameter = Graph.Parameters[i];
            if (states is null || parameter.Type != AnimatorParameterType.Trigger)
                Values[i] = parameter.Type == AnimatorParameterType.Float ? parameter.DefaultFloat : parameter.Default;
        }
    }

    /// <summary>Advances all layers and raises their callbacks.</summary>
    public void Step(float seconds, Queue<AnimationEvent> events)
    {
        if (StartsOver)
            SkipEnded();
        foreach (var layer in Layers)
            layer.Advance(seconds, events);
        StartsOver = false;
        RaiseCallbacks();
    }

    /// <summary>Forgets the callbacks that are due, since nobody sees what they would tell.</summary>
    public void DropCallbacks()
    {
        callbacks.Clear();
        SkipEnded();
    }

    /// <summary>Ends all states, since the animator gets another controller.</summary>
    public void Abandon()
    {
        foreach (var layer in Layers)
            layer.Begin(null);
        DropCallbacks();
    }

    /// <summary>
    /// A state that ends while its animator is disabled, starts anew or gets another controller has no exit callback, since nobody sees it end.
    /// Instead it is told here that it was skipped, and so are those through which the only way from there to the present state would have led:
    /// an endless effect that one of them would have stopped must not go on.
    /// </summary>
    public void SkipEnded()
    {
        foreach (var layer in Layers)
            layer.SkipEnded();
    }

    public void Skip(AnimatorState state)
    {
        var hasBegun = begun.Remove(state);
        // What an earlier use of the object had begun has ended with that.
        for (var i = 0; i < state.Behaviours.Length && animator is { HasPlayed: true }; i++)
        {
            var behaviour = Behaviours[state.FirstBehaviour + i];
            Events.Try(() => behaviour.OnStateSkipped(animator, hasBegun));
        }
    }

    public void Add(StateCallback callback) => callbacks.Enqueue(callback);

    public bool HasBegun(AnimatorState state) => begun.Contains(state);

    /// <summary>Runs the queued callbacks. Those that they cause in turn wait for the next update.</summary>
    private void RaiseCallbacks()
    {
        for (var remaining = callbacks.Count; remaining > 0 && callbacks.TryDequeue(out var callback); remaining--)
        {
            if (callback.Callback == StateCallback.Kind.Enter)
                begun.Add(callback.State);
            else if (callback.Callback == StateCallback.Kind.Exit)
                begun.Remove(callback.State);
            for (var i = 0; i < callback.State.Behaviours.Length && animator != null; i++)
                callback.Invoke(Behaviours[callback.State.FirstBehaviour + i], animator);
        }
    }
}
