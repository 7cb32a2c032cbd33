/// <summary>A live actor that plays a track in the place of a stand-in. The next cut-scene may take him over before this one has ended.</summary>
internal sealed class CutSceneRole
{
    private const string LodNamePart = "LOD";

    /// <summary>The attachment that an actor has, or a stand-in's that he copies.</summary>
    private static readonly Overridable<GameObject, AttachTransform?> AttachmentState =
        new(static actor => actor.GetComponent<AttachTransform>(), CopyAttachment);

    private readonly TimelineDirector director;
    private readonly GameObject? standIn;
    private readonly GameObject actor;
    private readonly PooledReference<Transform> use;

    /// <summary>What the cut-scene changes about the actor.</summary>
    private readonly OverrideSet overrides = new();

    /// <summary>The effects that follow the actor now, and what they followed before.</summary>
    private readonly List<(AttachTransform Effect, Transform Target)> effects = [];

    public CutSceneRole(TimelineDirector director, AnimationTrack track, GameObject actor)
    {
        (this.director, Track, standIn, this.actor, use) = (director, track, director.GetBinding(track), actor, new(actor.Transform));
        var isReplacing = standIn != null && standIn != actor;
        if (isReplacing && AttachmentState.OwnValue(actor) == null && standIn!.GetComponent<AttachTransform>() is { } attachment)
            overrides.Set(AttachmentState, actor, attachment);
        if (isReplacing)
            actor.SetActive(true);
        if (actor.GetComponent<LodGroup>() is not { } group)
            return;
        overrides.Set(Behaviour.SuspendedState, group, true);
        foreach (var renderer in actor.GetComponentsInChildren<SkinnedMeshRenderer>())
        {
            if (renderer.Name.Contains(LodNamePart, StringComparison.Ordinal))
                overrides.Set(Renderer.HiddenState, renderer, Views.All);
        }
    }

    public AnimationTrack Track { get; }

    /// <summary>Whether the track still moves an actor who has gone back to his pool, which may hand him out for something else.</summary>
    public bool HasLeft => actor != null && use.Target == null && director.OrNull()?.GetBinding(Track) == actor;

    /// <summary>Moves the effects of the stand-in, and those of nobody in the cut-scene, to the actor's bones of the same names.</summary>
    public void TakeEffects(IEnumerable<AttachTransform?> candidates)
    {
        var bones = actor.GetComponentsInChildren<Transform>(includeInactive: true);
        foreach (var effect in candidates)
        {
            if (effect == null || effect.target == null || FollowsAnother(effect.target) ||
                Array.Find(bones, bone => bone.Name == effect.target.Name) is not { } namesake)
            {
                continue;
            }
            effects.Add((effect, effect.target));
            effect.target = namesake;
        }
    }

    public void End(bool showsActor)
    {
        foreach (var (effect, target) in effects)
            effect.OrNull()?.target = target;
        director.OrNull()?.SetBinding(Track, standIn);

        // At once, because the end callback may put the actor back where it was, or into the next cut-scene.
        if (actor == null || actor.IsDying)
            return;
        overrides.Clear();
        if (showsActor)
            use.Target.OrNull()?.GameObject.SetActive(true);
    }

    private static void CopyAttachment(GameObject actor, AttachTransform? original)
    {
        if (original == null)
        {
            EngineObject.DestroyNow(actor.GetComponent<AttachTransform>());
            return;
        }
        var attachment = actor.GetOrAddComponent<AttachTransform>();
        (attachment.target, attachment.offset, attachment.rotation) = (original.target, original.offset, original.rotation);
    }

    /// <summary>Whether a target is part of what another animation track moves.</summary>
    private bool FollowsAnother(Transform target) => standIn != null && !target.IsChildOf(standIn.Transform) &&
        director.Timeline!.Outputs.Any(output => output is AnimationTrack && output != Track && director.GetBinding(output) is { } other && other != null &&
            target.IsChildOf(other.Transform) && !standIn.Transform.IsChildOf(other.Transform));
}
