namespace Engine;

/// <summary>A state of a controller: a clip, how it is played, and the transitions that leave it.</summary>
[Saved]
public sealed class AnimatorState
{
    public string Name = "";

    /// <summary>Null makes an empty state, which lasts a second and lets the layers below show.</summary>
    public AnimationClip? Clip;

    /// <summary>A negative speed plays the clip from its end.</summary>
    public float Speed = 1f;

    /// <summary>The name of a parameter that multiplies the speed, if any.</summary>
    public string SpeedParameter = "";

    public bool Loop;

    /// <summary>The first transition whose conditions hold is taken.</summary>
    public AnimatorTransition[] Transitions = [];

    /// <summary>Each animator runs its own clones of these.</summary>
    public StateBehaviour[] Behaviours = [];

    internal int NameHash { get; set; }

    /// <summary>The index of <see cref="SpeedParameter"/>, or −1.</summary>
    internal int SpeedParameterIndex { get; private set; }

    /// <summary>Where the clones of <see cref="Behaviours"/> begin in an animator's list of all its behaviours.</summary>
    internal int FirstBehaviour { get; set; }

    internal void Link(AnimatorController controller, AnimatorLayer layer, Action<string> report)
    {
        SpeedParameterIndex = string.IsNullOrEmpty(SpeedParameter) ? -1 : controller.FindParameter(SpeedParameter, report);
        Transitions = layer.LinkTransitions(Transitions, controller, report);
        Behaviours = AnimatorController.WithoutNulls(Behaviours);
    }
}
