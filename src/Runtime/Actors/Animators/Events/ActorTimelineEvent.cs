/// <summary>Moves named timeline events of its object's animator to other times, for this actor only.</summary>
public sealed class ActorTimelineEvent : Behaviour
{
    /// <summary>If a name is repeated, its last entry holds.</summary>
    public EventTime[]? eventTimes = [];

    private Animator? animator;

    public void RefreshEventTimeline()
    {
        if (animator == null || animator.Controller == null)
            return;
        var times = new Dictionary<string, float>(StringComparer.Ordinal);
        foreach (var entry in eventTimes ?? [])
            times[entry.EventName ?? ""] = entry.NormalizedTime;
        foreach (var behaviour in animator.GetBehaviours<AnimatorTimelineBehaviour>())
            ReplaceTimeline(behaviour, times);
    }

    protected override void OnCreate() => animator = GetComponent<Animator>();

    protected override void OnEnable() => RefreshEventTimeline();

    private static void ReplaceTimeline(AnimatorTimelineBehaviour behaviour, Dictionary<string, float> times)
    {
        foreach (var timelineEvent in behaviour.TimelineEvents)
        {
            if (times.TryGetValue(timelineEvent.EventName, out var time))
                timelineEvent.NormalizedTime = time;
        }
    }

    /// <summary>The new time of the events with one name.</summary>
    [Saved]
    public struct EventTime
    {
        public string? EventName;
        public float NormalizedTime;
    }
}
