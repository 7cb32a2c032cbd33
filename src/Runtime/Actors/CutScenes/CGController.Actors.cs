using System.Diagnostics.CodeAnalysis;
using Brennik;

// Live actors take over the animation tracks of stand-ins for the length of the cut-scene.
public sealed partial class CGController
{
    /// <summary>Effects that follow bones of a stand-in, and move to the bones with the same names of the actor that replaces it.</summary>
    public AttachTransform?[]? roleEffcts = [];

    private readonly List<CutSceneRole> roles = [];

    /// <summary>The stand-ins that an actor has replaced. They stay hidden after the end.</summary>
    private readonly Dictionary<TimelineTrack, Override<GameObject, bool>> hiddenStandIns = [];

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
        if (roles.Find(role => role.Track == track) is { } recast)
        {
            roles.Remove(recast);
            recast.End(Director);
        }
        var standIn = Director.GetBinding(track);
        var newRole = new CutSceneRole(track, standIn, new_actor);
        if (standIn != null && standIn != new_actor)
        {
            if (!hiddenStandIns.TryGetValue(track, out var hidden))
                hiddenStandIns.Add(track, hidden = new(GameObject.SuspendedState));
            hidden.Set(standIn, true);
        }
        Director.SetBinding(track, new_actor);
        newRole.TakeEffects(roleEffcts ?? [], Director);
        roles.Add(newRole);
        return true;
    }

    /// <summary>Those whose track has no live actor play it themselves.</summary>
    private void ShowIdleStandIns()
    {
        foreach (var (track, hidden) in hiddenStandIns)
        {
            if (!roles.Exists(role => role.Track == track))
                hidden.Clear();
        }
    }

    private void ReleaseActors()
    {
        // Activating an actor runs its callbacks, which may end this cut-scene again.
        var ended = roles.ToArray();
        roles.Clear();
        foreach (var role in ended)
            role.End(Director);
    }
}
