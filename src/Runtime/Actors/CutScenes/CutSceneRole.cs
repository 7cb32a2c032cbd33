using Brennik;

/// <summary>A live actor that plays a track in the place of a stand-in, and what has to be undone afterwards.</summary>
internal sealed class CutSceneRole
{
    private const string LodNamePart = "LOD";

    private readonly GameObject? standIn;
    private readonly GameObject actor;
    private readonly bool wasActive;
    private readonly bool wasAttached;

    /// <summary>Null if it was disabled before.</summary>
    private readonly LodGroup? levelGroup;

    /// <summary>The renderers of lower levels of detail that this has disabled.</summary>
    private readonly List<Renderer> lowerLevels = [];

    /// <summary>The effects that follow the actor now, and what they followed before.</summary>
    private readonly List<(AttachTransform Effect, Transform Target)> effects = [];

    public CutSceneRole(AnimationTrack track, GameObject? standIn, GameObject actor)
    {
        (Track, this.standIn, this.actor) = (track, standIn, actor);
        wasActive = actor.ActiveSelf;
        wasAttached = actor.HasComponent<AttachTransform>();
        if (!wasAttached && standIn != null && standIn != actor)
            CopyAttachment(standIn, actor);
        if (actor.GetComponent<LodGroup>() is not { Enabled: true } group)
            return;
        levelGroup = group;
        group.Enabled = false;
        lowerLevels.AddRange(actor.GetComponentsInChildren<SkinnedMeshRenderer>().Where(static renderer =>
            renderer.Enabled && renderer.Name.Contains(LodNamePart, StringComparison.Ordinal)));
        foreach (var renderer in lowerLevels)
            renderer.Enabled = false;
    }

    public AnimationTrack Track { get; }

    /// <summary>Moves the effects of the stand-in, and those of nobody in the cut-scene, to the actor's bones of the same names.</summary>
    public void TakeEffects(IEnumerable<AttachTransform?> candidates, TimelineDirector director)
    {
        var bones = actor.GetComponentsInChildren<Transform>(includeInactive: true);
        foreach (var effect in candidates)
        {
            if (effect == null || effect.target == null || FollowsAnother(effect.target, director) ||
                Array.Find(bones, bone => bone.Name == effect.target.Name) is not { } namesake)
            {
                continue;
            }
            effects.Add((effect, effect.target));
            effect.target = namesake;
        }
    }

    public void End(TimelineDirector? director)
    {
        foreach (var (effect, target) in effects)
        {
            if (effect != null)
                effect.target = target;
        }
        director.OrNull()?.SetBinding(Track, standIn);
        if (actor == null || actor.IsDying)
            return;
        actor.SetActive(wasActive);

        // At once, because the end callback may put the actor back where it was, or into the next cut-scene.
        if (!wasAttached)
            EngineObject.DestroyNow(actor.GetComponent<AttachTransform>());
        levelGroup.OrNull()?.Enabled = true;
        foreach (var renderer in lowerLevels)
            renderer.OrNull()?.Enabled = true;
    }

    private static void CopyAttachment(GameObject from, GameObject to)
    {
        if (from.GetComponent<AttachTransform>() is not { } original)
            return;
        var attachment = to.AddComponent<AttachTransform>();
        attachment.target = original.target;
        attachment.offset = original.offset;
        attachment.rotation = original.rotation;
    }

    /// <summary>Whether a target is part of what another animation track moves.</summary>
    private bool FollowsAnother(Transform target, TimelineDirector director) => standIn != null && !target.IsChildOf(standIn.Transform) &&
        director.Timeline!.Outputs.Any(output => output is AnimationTrack && output != Track && director.GetBinding(output) is { } other && other != null &&
            target.IsChildOf(other.Transform) && !standIn.Transform.IsChildOf(other.Transform));
}
