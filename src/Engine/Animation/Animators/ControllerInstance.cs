namespace Engine;

/// <summary>One animator's run of a controller: parameter values, layers and clones of the state behaviours.</summary>
internal sealed class ControllerInstance
{
    public ControllerInstance(AnimatorControllerAsset asset, AnimatorController graph)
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
        Restart();
    }

    public AnimatorControllerAsset Asset { get; }

    public AnimatorController Graph { get; }

    /// <summary>The parameter values; a double holds floats and integers alike without loss.</summary>
    public double[] Values { get; }

    public LayerPlayback[] Layers { get; }

    public StateBehaviour[] Behaviours { get; }

    public Queue<StateCallback> Callbacks { get; } = new();

    /// <param name="resumed">
    /// The hashes of the states to return to, one for each layer; with any other number each layer stays in its state. Triggers and the weights of
    /// the layers stay then, too.
    /// </param>
    public void Restart(List<int>? resumed = null)
    {
        Callbacks.Clear();
        for (var i = 0; i < Layers.Length; i++)
        {
            if (resumed is null)
                Layers[i].Restart();
            else
                Layers[i].Resume(resumed.Count == Layers.Length ? resumed[i] : 0);
        }
        for (var i = 0; i < Values.Length; i++)
        {
            var parameter = Graph.Parameters[i];
            if (resumed is null || parameter.Type != AnimatorParameterType.Trigger)
                Values[i] = parameter.Type == AnimatorParameterType.Float ? parameter.DefaultFloat : parameter.Default;
        }
    }

    /// <summary>Runs the queued callbacks. Those that they cause in turn wait for the next update.</summary>
    public void RaiseCallbacks(Animator animator)
    {
        for (var remaining = Callbacks.Count; remaining > 0 && Callbacks.TryDequeue(out var callback); remaining--)
        {
            for (var i = 0; i < callback.State.Behaviours.Length && animator != null; i++)
                callback.Invoke(Behaviours[callback.State.FirstBehaviour + i], animator);
        }
    }
}
