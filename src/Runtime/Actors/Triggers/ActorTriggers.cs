using Brennik;

/// <summary>The effects, hit-stops, sounds, fades and footsteps that an actor's animation events set off, with a switch for each kind.</summary>
public sealed class ActorTriggers : Behaviour, IActorTarget
{
    [Saved("effects")] public ActorTriggerEffect[]? Effects { get; set; } = [];

    [Saved("halts")] public ActorTriggerHalt[]? Halts { get; set; } = [];

    [Saved("sounds")] public ActorTriggerSound[]? Sounds { get; set; } = [];

    [Saved("cameraShakes")] public ActorTriggerCameraShake[]? CameraShakes { get; set; } = [];

    [Saved("cameraFOVs")] public ActorTriggerCameraFOV[]? CameraFOVs { get; set; } = [];

    [Saved("sceneFades")] public ActorTriggerSceneFade[]? SceneFades { get; set; } = [];

    [Saved("footsteps")] public ActorTriggerFootstep[]? FootSteps { get; set; } = [];

    [Saved("enableEffect")] public bool EnableEffect { get; set => Switch(ref field, value, Effects); } = true;

    [Saved("enableHalt")] public bool EnableHalt { get; set => Switch(ref field, value, Halts); } = true;

    [Saved("enableCameraShake")] public bool EnableCameraShake { get; set => Switch(ref field, value, CameraShakes); } = true;

    [Saved("enableCamera")] public bool EnableCameraFOV { get; set => Switch(ref field, value, CameraFOVs); } = true;

    [Saved("enableSceneFade")] public bool EnableSceneFade { get; set => Switch(ref field, value, SceneFades); } = true;

    [Saved("enableFootsteps")] public bool EnableFootsteps { get; set => Switch(ref field, value, FootSteps); } = true;

    public Transform? Target { get; set; }

    private Animator? animator;

    /// <summary>The triggers of all kinds, in the order in which they are updated; filled at creation.</summary>
    private ActorTriggerBase[] All { get; set; } = [];

    /// <summary>Whether the actor is culled, and with him the endless effects that his animation has attached to him.</summary>
    internal bool IsCulled
    {
        get;
        private set
        {
            if (field == value)
                return;
            field = value;
            foreach (var effect in Effects ?? [])
                effect.SetIsCulled(value);
        }
    }

    public void StopEffects()
    {
        foreach (var effect in Effects ?? [])
            effect.StopEffects();
    }

    /// <inheritdoc cref="ActorTriggerEffect.SkipEvent"/>
    public void SkipEvent(string eventName)
    {
        foreach (var effect in Effects ?? [])
            effect.SkipEvent(eventName, isLate: animator is { StartsOver: true });
    }

    protected override void OnCreate()
    {
        animator = GetComponent<Animator>();
        var dispatcher = this.GetOrAddComponentDontSave<AnimatorEventDispatcher>();
        InitAll(Effects, dispatcher, EnableEffect);
        InitAll(Halts, dispatcher, EnableHalt);
        InitAll(Sounds, dispatcher, isEnabled: null);
        InitAll(CameraShakes, dispatcher, EnableCameraShake);
        InitAll(CameraFOVs, dispatcher, EnableCameraFOV);
        InitAll(SceneFades, dispatcher, EnableSceneFade);
        InitAll(FootSteps, dispatcher, EnableFootsteps);
        ActorTriggerBase[]?[] kinds = [CameraFOVs, SceneFades, Effects, Halts, Sounds, CameraShakes, FootSteps];
        All = [.. kinds.SelectMany(static triggers => triggers ?? [])];
    }

    protected override void OnFrame()
    {
        foreach (var trigger in All)
            trigger.Update();
    }

    /// <summary>After the step of the animators: one that has started anew ends some effects there, which mustn't show for a moment before.</summary>
    protected override void OnLateFrame() => IsCulled = animator != null && SuspendedState.ShownValue(animator);

    protected override void OnDisable()
    {
        foreach (var trigger in All)
            trigger.Reset();
    }

    protected override void OnFreed()
    {
        foreach (var effect in Effects ?? [])
            effect.EndLoops();
    }

    protected override void OnDestroy()
    {
        foreach (var trigger in All)
            trigger.Destroy();
    }

    private static void Switch(ref bool current, bool wanted, ActorTriggerBase[]? triggers)
    {
        if (current == wanted)
            return;
        current = wanted;
        foreach (var trigger in triggers ?? [])
            trigger.Enalbed = wanted;
    }

    private void InitAll(ActorTriggerBase[]? triggers, AnimatorEventDispatcher dispatcher, bool? isEnabled)
    {
        foreach (var trigger in triggers ?? [])
        {
            trigger.Init(this, dispatcher, this);
            trigger.Enalbed = isEnabled ?? trigger.Enalbed;
        }
    }
}
