using System.Diagnostics.CodeAnalysis;

// Live actors take over the animation tracks of stand-ins for the length of the cut-scene.
public sealed partial class CGController
{
    /// <summary>Effects that follow bones of a stand-in, and move to the bones with the same names of the actor that replaces it.</summary>
    public AttachTransform?[]? roleEffcts = [];

    /// <summary>In the order in which they were cast; a later one may have taken over the track of an earlier one.</summary>
    private readonly List<CutSceneRole> roles = [];

    /// <summary>The stand-ins that the first actor of their track has replaced. They stay hidden after the end.</summary>
    private readonly Dictionary<TimelineTrack, GameObject> hiddenStandIns = [];

    /// <summary>Binds an actor to an animation track and hides the object that was bound to it.</summary>
    /// <returns>False if there is no such track.</returns>
    [ScriptMember]
    public bool AddActor(GameObject? new_actor, [AllowNull] string track_name)
    {
        if (new_actor == null || Director == null || Director.Timeline == null)
            return false;
        new_actor.GetOrAddComponent<Animator>();
        if (Director.Timeline.Outputs.FirstOrDefault(output => output.Name == track_name) is not AnimationTrack track)
            return false;
        var standIn = Director.GetBinding(track);
        var newRole = new CutSceneRole(Director, track, new_actor);
        if (standIn != null && standIn != new_actor && standIn.ActiveSelf)
        {
            hiddenStandIns.TryAdd(track, standIn);
            standIn.SetActive(false);
        }
        Director.SetBinding(track, new_actor);
        newRole.TakeEffects(roleEffcts ?? []);
        roles.Add(newRole);
        return true;
    }

    /// <summary>Those whose track has no live actor play it themselves.</summary>
    private void ShowIdleStandIns()
    {
        foreach (var (track, standIn) in hiddenStandIns)
        {
            if (!roles.Exists(role => role.Track == track) && hiddenStandIns.Remove(track))
                standIn.OrNull()?.SetActive(true);
        }
    }

    private void ReleaseActors(bool showsActors, Predicate<CutSceneRole> which)
    {
        // Activating an actor runs its callbacks, which may end this cut-scene again.
        var ended = roles.FindAll(which);
        roles.RemoveAll(which);
        for (var i = ended.Count - 1; i >= 0; i--)
            ended[i].End(showsActors);
    }
}
