using Brennik;

// Live actors take over the animation tracks of stand-ins for the length of the cut-scene.
public sealed partial class CGController
{
    /// <summary>Effects that follow bones of a stand-in, and move to the bones with the same names of the actor that replaces it.</summary>
    public AttachTransform?[]? roleEffcts = [];

    private const string LodNamePart = "LOD";

    private readonly List<GameObject> newActorList = [];

    /// <summary>Binds an actor to an animation track and hides the object that was bound to it.</summary>
    /// <returns>False if there is no such track.</returns>
    [ScriptMember]
    public bool AddActor(GameObject? new_actor, string track_name)
    {
        if (new_actor == null || Director == null || Director.Timeline == null)
            return false;
        new_actor.GetOrAddComponent<Animator>();
        if (Director.Timeline.Outputs.FirstOrDefault(output => output.Name == track_name) is not AnimationTrack track)
            return false;
        var standIn = Director.GetBinding(track);
        if (standIn != null && standIn != new_actor)
        {
            CopyAttachment(standIn, new_actor);
            standIn.SetActive(false);
            new_actor.SetActive(true);
        }
        Director.SetBinding(track, new_actor);
        RetargetEffects(new_actor);
        SetLodsEnabled(new_actor, false);
        newActorList.Add(new_actor);
        return true;
    }

    private static void CopyAttachment(GameObject from, GameObject to)
    {
        if (from.GetComponent<AttachTransform>() is not { } original || to.HasComponent<AttachTransform>())
            return;
        var attachment = to.AddComponent<AttachTransform>();
        attachment.target = original.target;
        attachment.offset = original.offset;
        attachment.rotation = original.rotation;
    }

    private static void SetLodsEnabled(GameObject actor, bool isEnabled)
    {
        if (actor.GetComponent<LodGroup>() is not { } group)
            return;
        group.Enabled = isEnabled;
        foreach (var renderer in actor.GetComponentsInChildren<SkinnedMeshRenderer>())
        {
            if (renderer.Name.Contains(LodNamePart, StringComparison.Ordinal))
                renderer.Enabled = isEnabled;
        }
    }

    private void RetargetEffects(GameObject actor)
    {
        var bones = actor.GetComponentsInChildren<Transform>(includeInactive: true);
        foreach (var effect in roleEffcts ?? [])
        {
            if (effect != null && effect.target != null && Array.Find(bones, bone => bone.Name == effect.target.Name) is { } namesake)
                effect.target = namesake;
        }
    }

    private void ReleaseActors()
    {
        // Activating an actor runs its callbacks, which may end this cut-scene again.
        var actors = newActorList.ToArray();
        newActorList.Clear();
        foreach (var actor in actors)
        {
            if (actor == null || actor.IsDying)
                continue;
            actor.SetActive(true);

            // At once, because the end callback may put the actor back where it was, or into the next cut-scene.
            DestroyNow(actor.GetComponent<AttachTransform>());
            SetLodsEnabled(actor, true);
        }
    }
}
