/// <summary>
/// Raises named events when its state's playback passes their normalized times, once per loop. Those of one frame come in the order of the
/// list, and a state that starts later than at 0 begins with those before its start.
/// </summary>
public sealed class AnimatorTimelineBehaviour : StateBehaviour
{
    [Saved("timelineEvents")]
    public TimelineEvent[] TimelineEvents { get; set => field = value ?? []; } = [];

    /// <summary>Where the last update found the state.</summary>
    private float previousTime;

    public override void OnStateEnter(Animator animator, AnimatorStateInfo state, int layer)
    {
        previousTime = state.NormalizedTime;
        foreach (var timelineEvent in TimelineEvents)
        {
            timelineEvent.HasTriggered = false;
            timelineEvent.LoopCount = 0;
        }
    }

    public override void OnStateUpdate(Animator animator, AnimatorStateInfo state, int layer)
    {
        var (time, previous) = (state.NormalizedTime, previousTime);
        previousTime = time;
        // A state that doesn't loop rests at time 1, which is the end of its only loop and not the start of another.
        var loop = state.Loop ? Maths.ToInt(MathF.Floor(time)) : 0;
        foreach (var timelineEvent in TimelineEvents)
        {
            if (time < previous)
            {
                var isPassed = timelineEvent.IsPassedBackwards(previous, time, state.Loop);
                timelineEvent.LoopCount = loop;
                timelineEvent.HasTriggered = timelineEvent.NormalizedTime <= time - loop;
                if (isPassed)
                    timelineEvent.TriggerAction(animator, state);
                continue;
            }
            if (timelineEvent.LoopCount < loop)
            {
                var wasSkipped = !timelineEvent.HasTriggered && timelineEvent.NormalizedTime is >= 0f and <= 1f;
                timelineEvent.HasTriggered = false;
                timelineEvent.LoopCount = loop;
                if (wasSkipped)
                    timelineEvent.TriggerAction(animator, state);
            }
            if (!timelineEvent.HasTriggered && timelineEvent.NormalizedTime <= time - loop)
            {
                timelineEvent.HasTriggered = true;
                timelineEvent.TriggerAction(animator, state);
            }
        }
    }

    public override void OnStateSkipped(Animator animator, bool hasBegun)
    {
        foreach (var timelineEvent in TimelineEvents)
        {
            if (timelineEvent.NormalizedTime <= 1f && !(hasBegun && timelineEvent.HasTriggered))
                timelineEvent.action.Skip(animator);
        }
    }

    /// <summary>An event at a point of the state's loop.</summary>
    [Saved]
    public sealed class TimelineEvent
    {
        public AnimatorAction action;

        /// <summary>0 is the start of a loop, 1 its end.</summary>
        [Saved("normalizedTime")]
        public float NormalizedTime { get; set; }

        public string EventName => action.EventName;

        public string EventParam => action.EventParam;

        /// <summary>The loop that the state was in at the last update.</summary>
        public int LoopCount { get; set; }

        /// <summary>The event has been raised in that loop.</summary>
        public bool HasTriggered { get; set; }

        internal bool IsPassedBackwards(float from, float to, bool loops)
        {
            var moment = MathF.Max(NormalizedTime, 0f);
            moment += loops ? MathF.Ceiling(to - moment) : 0f;
            return NormalizedTime <= 1f && moment >= to && (moment < from || (moment == from && !HasTriggered));
        }

        public void TriggerAction(Animator animator, AnimatorStateInfo state) => action.TriggerAction(animator, state);
    }
}
