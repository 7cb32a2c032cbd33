namespace Engine;

/// <summary>What an <see cref="Animator"/> plays: a controller, or an override controller that replaces the clips of one.</summary>
[ScriptType("Engine.AnimatorControllerAsset")]
public abstract class AnimatorControllerAsset : DataAsset
{
    private protected AnimatorControllerAsset()
    {
    }

    /// <summary>The clips of all states in order, each once.</summary>
    [ScriptMember]
    public AnimationClip[] Clips => Graph is var graph && graph != null
        ? [.. graph.Layers.SelectMany(static layer => layer.States).Select(ClipOf).OfType<AnimationClip>().Distinct()]
        : [];

    /// <summary>The linked controller that defines layers, states and parameters; null if there is none.</summary>
    internal abstract AnimatorController? Graph { get; }

    /// <summary>The clip that a state plays; null if it has none or that was destroyed.</summary>
    internal virtual AnimationClip? ClipOf(AnimatorState state) => state.Clip != null ? state.Clip : null;
}
