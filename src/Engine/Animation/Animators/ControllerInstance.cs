namespace Engine;

/// <summary>One animator's run of a controller: parameter values, layers and clones of the state behaviours.</summary>
internal sealed class ControllerInstance
{
    public ControllerInstance(AnimatorControllerAsset asset, AnimatorController graph, bool startsOver)
    {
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
        Restart(startsOver);
    }

    public AnimatorControllerAsset Asset { get; }

    public AnimatorController Graph { get; }

    /// <summary>The parameter values; a double holds floats and integers alike without loss.</summary>
    public double[] Values { get; }

    public LayerPlayback[] Layers { get; }

    public StateBehaviour[] Behaviours { get; }

    /// <summary>Whether the animator has started anew, and hasn't come to its first step since.</summary>
    public bool StartsOver { get; private set; }

    private Queue<StateCallback> Callbacks { get; } = new();

    /// <param name="startsOver">Whether the animator has played before in the present use.</param>
    /// <param name="resumed">
    /// The hashes of the states to return to, one for each layer; with any other number each layer stays in its state. Triggers and the weights of
    /// the layers stay then, too.
    /// </param>
    public void Restart(bool startsOver, List<int>? resumed = null)
    {
        StartsOver = startsOver;
        DropCallbacks();
        for (var i = 0; i < Layers.Length; i++)
        {
            if (resumed is null)
                Layers[i].Restart();
            else
                Layers[i].Resume(resumed.Count == Layers.Length ? resumed[i] : 0);
        }
        if (!startsOver)
            Callbacks.Clear();
        for (var i = 0; i < Values.Length; i++)
        {
            var parameter = Graph.Parameters[i];
            if (resumed is null || parameter.Type != AnimatorParameterType.Trigger)
                Values[i] = parameter.Type == AnimatorParameterType.Float ? parameter.DefaultFloat : parameter.Default;
        }
    }

    /// <summary>Advances all layers and raises their callbacks.</summary>
    public void Step(float seconds, Animator animator, Queue<AnimationEvent> events)
    {
        foreach (var layer in Layers)
            layer.Advance(seconds, events);
        StartsOver = false;
        RaiseCallbacks(animator);
    }

    /// <summary>Forgets the callbacks that are due, but for those of states that have ended.</summary>
    public void DropCallbacks()
    {
        for (var remaining = Callbacks.Count; remaining > 0; remaining--)
        {
            if (Callbacks.Dequeue() is { Callback: >= StateCallback.Kind.Exit } end)
                Callbacks.Enqueue(end);
        }
    }

    /// <summary>Ends all states, since the animator gets another controller.</summary>
    public void Abandon(Animator animator)
    {
        DropCallbacks();
        foreach (var layer in Layers)
        {
            layer.CutOff();
            layer.SkipTo(layer.Layer.Start);
        }
        RaiseCallbacks(animator);
    }

    public void Add(StateCallback callback) => Callbacks.Enqueue(callback);

    /// <summary>Runs the queued callbacks. Those that they cause in turn wait for the next update.</summary>
    private void RaiseCallbacks(Animator animator)
    {
        for (var remaining = Callbacks.Count; remaining > 0 && Callbacks.TryDequeue(out var callback); remaining--)
        {
            for (var i = 0; i < callback.State.Behaviours.Length && animator != null; i++)
                callback.Invoke(Behaviours[callback.State.FirstBehaviour + i], animator);
        }
    }
}
