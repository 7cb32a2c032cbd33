namespace Engine;

/// <summary>The running state machine of one layer of one animator.</summary>
internal sealed class LayerPlayback(ControllerInstance owner, AnimatorLayer layer, int index)
{
    /// <summary>
    /// Each interrupted cross-fade leaves one more state fading out. Beyond this many the one with the least weight is dropped, which has at
    /// most 5 % of the pose then.
    /// </summary>
    private const int MaxStates = 8;

    /// <summary>The states that fade out, oldest first, and last the one that plays or fades in.</summary>
    private readonly StatePlayback[] states = new StatePlayback[MaxStates];
    private int count;
    private float fadeElapsed;
    private float fadeDuration;

    public AnimatorLayer Layer => layer;

    public float Weight { get; set; }

    public bool IsInTransition => count > 1;

    /// <summary>During a cross-fade this is still its source.</summary>
    public AnimatorStateInfo Current => count == 0 ? default : states[Math.Max(count - 2, 0)].Describe(owner);

    public AnimatorStateInfo Next => IsInTransition ? states[count - 1].Describe(owner) : default;

    /// <summary>The state that plays or fades in.</summary>
    public AnimatorState? Target => count == 0 ? null : states[count - 1].State;

    private float FadeFraction => IsInTransition ? Maths.Clamp01(fadeElapsed / fadeDuration) : 1f;

    /// <summary>Returns to the default state without exit callbacks.</summary>
    public void Restart()
    {
        Weight = index == 0 ? 1f : Maths.Clamp01(layer.Weight);
        Begin(layer.Start);
    }

    /// <summary>
    /// Returns to a state without exit callbacks. Who is in that state goes on, so that nobody sits down or falls a second time, and so does who
    /// has no state with this hash, as after a change of controllers.
    /// </summary>
    public void Resume(int hash)
    {
        var state = layer.FindState(hash) ?? Target ?? layer.Start;
        if (state is null || state != Target)
        {
            Begin(state);
            return;
        }
        states[0] = states[count - 1];
        count = 1;
        states[0].StartsOver = owner.StartsOver;
        // Its callback may have been dropped.
        states[0].IsEntered &= owner.HasBegun(state);
    }

    /// <summary>Replaces all states by one, or by none, without exit callbacks.</summary>
    public void Begin(AnimatorState? state)
    {
        // Scripts may have started a state that nobody sees any more.
        if (Target is { } last && last != state && !owner.HasBegun(last))
            owner.Skip(last);
        count = 0;
        if (state is not null)
            states[count++] = new StatePlayback(state, 0.0) { StartsOver = owner.StartsOver };
    }

    /// <inheritdoc cref="ControllerInstance.SkipEnded"/>
    public void SkipEnded()
    {
        foreach (var state in layer.States)
        {
            if (state != Target && owner.HasBegun(state))
                WayFrom(state).ForEach(owner.Skip);
        }
    }

    /// <summary>Starts a state; without a positive duration it replaces the others at once.</summary>
    public void CrossFade(AnimatorState state, float duration, double normalizedTime)
    {
        for (var i = 0; i < count; i++)
            states[i].Weight = WeightOf(i);

        // A state has one set of behaviours, so its earlier run is left before it is entered again.
        for (var i = 0; i < count; i++)
        {
            if (states[i].State == state)
                Exit(ref states[i]);
        }

        if (count == MaxStates)
            DropLightest();

        states[count++] = new StatePlayback(state, normalizedTime) { StartsOver = owner.StartsOver };
        (fadeElapsed, fadeDuration) = (0f, duration);
        if (!(duration > 0f))
            RemoveOldest(count - 1);
    }

    public void Advance(float seconds, Queue<AnimationEvent> events)
    {
        if (count == 0)
            return;
        EnterTarget();
        for (var i = 0; i < count; i++)
            Step(i, seconds, events);
        fadeElapsed += Math.Abs(seconds);
        if (IsInTransition && fadeElapsed >= fadeDuration)
        {
            FinishEvents(count - 1, events);
            RemoveOldest(count - 1);
        }
        if (FindTransition() is not { } transition)
            return;
        transition.ConsumeTriggers(owner.Values);
        states[count - 1].HasRunOut = transition.Conditions.Length == 0 && !states[count - 1].State.Loop;
        if (!(transition.Duration > 0f))
            FinishEvents(count, events);
        CrossFade(transition.Target, transition.Duration, 0.0);
        EnterTarget();
        Step(count - 1, 0f, events);
    }

    public void CollectSamples(AnimationRig rig)
    {
        for (var i = 0; i < count; i++)
        {
            ref readonly var playback = ref states[i];
            var clip = owner.Asset.ClipOf(playback.State);
            if (clip != null)
                rig.Add(clip, clip.Wrap(playback.ClipTime(clip, playback.NormalizedTime), playback.WrapMode), WeightOf(i) * Weight, layer.Mask);
        }

        rig.EndLayer();
    }

    private static AnimatorState? OnlyWayFrom(AnimatorState state) =>
        state.Transitions is [var first, ..] all && Array.TrueForAll(all, other => other.Target == first.Target) ? first.Target : null;

    /// <summary>A state, and those through which the only way from there to the present state leads.</summary>
    private List<AnimatorState> WayFrom(AnimatorState first)
    {
        var next = Target ?? layer.Start;
        List<AnimatorState> way = [first];
        var state = first == next ? next : OnlyWayFrom(first);
        for (; state is not null && state != next && !way.Contains(state); state = OnlyWayFrom(state))
            way.Add(state);
        return state == next ? way : [first];
    }

    private float WeightOf(int state) => state == count - 1 ? FadeFraction : states[state].Weight * (1f - FadeFraction);

    private void EnterTarget()
    {
        ref var target = ref states[count - 1];
        if (target.IsEntered)
            return;
        target.IsEntered = true;
        Queue(StateCallback.Kind.Enter, target);
    }

    private void Step(int state, float seconds, Queue<AnimationEvent> events)
    {
        ref var playback = ref states[state];
        playback.Step(seconds, owner);
        if (playback.IsEntered)
            Queue(StateCallback.Kind.Update, playback);

        CollectEvents(state, playback.PreviousTime, playback.NormalizedTime, events);
        playback.HasStepped = true;
    }

    /// <summary>A state that always leaves before the end of its clip, as attacks do, would never report the events there.</summary>
    private void FinishEvents(int leaving, Queue<AnimationEvent> events)
    {
        for (var i = 0; i < leaving; i++)
        {
            if (states[i].HasRunOut)
                CollectEvents(i, states[i].NormalizedTime, 1.0, events);
        }
    }

    private void CollectEvents(int state, double fromNormalized, double toNormalized, Queue<AnimationEvent> events)
    {
        ref readonly var playback = ref states[state];
        if (Weight <= 0f || owner.Asset.ClipOf(playback.State) is not { } clip)
            return;
        var (from, to) = (playback.ClipTime(clip, fromNormalized), playback.ClipTime(clip, toNormalized));
        foreach (var (_, passed) in clip.FindPassed(from, to, playback.WrapMode, !playback.HasStepped))
        {
            if (!IsTakenOver(passed, state))
                events.Enqueue(passed);
        }
    }

    /// <summary>
    /// Whether a newer state has an event of the same name, so that a cross-fade between two gaits doesn't double the footsteps. Others, such
    /// as the end of an attack, still come while their state fades out.
    /// </summary>
    private bool IsTakenOver(AnimationEvent passed, int state)
    {
        for (var newer = state + 1; newer < count; newer++)
        {
            foreach (var other in owner.Asset.ClipOf(states[newer].State).OrNull()?.Events ?? [])
            {
                if (other?.Name == passed.Name)
                    return true;
            }
        }
        return false;
    }

    private AnimatorTransition? FindTransition()
    {
        ref readonly var target = ref states[count - 1];
        foreach (var transition in layer.AnyState)
        {
            // Without a trigger the conditions go on holding, and the state would restart in every frame.
            if ((transition.Target != target.State || transition.UsesTrigger) && IsReady(transition, target))
                return transition;
        }

        if (IsInTransition)
            return null;
        foreach (var transition in target.State.Transitions)
        {
            if (IsReady(transition, target))
                return transition;
        }

        return null;
    }

    private bool IsReady(AnimatorTransition transition, in StatePlayback source) =>
        transition.ConditionsHold(owner.Values) && transition.ReachesExitTime(source.PreviousTime, source.NormalizedTime, source.State.Loop);

    /// <summary>Makes room for a state. The others share the weight of the dropped one; the last stays, since the next fade begins from it.</summary>
    private void DropLightest()
    {
        var lightest = 0;
        for (var i = 1; i < count - 1; i++)
        {
            if (states[i].Weight < states[lightest].Weight)
                lightest = i;
        }
        var rest = 1f - states[lightest].Weight;
        Exit(ref states[lightest]);
        count--;
        Array.Copy(states, lightest + 1, states, lightest, count - lightest);
        for (var i = 0; i < count; i++)
            states[i].Weight /= rest;
    }

    private void RemoveOldest(int removed)
    {
        for (var i = 0; i < removed; i++)
            Exit(ref states[i]);
        Array.Copy(states, removed, states, 0, count - removed);
        count -= removed;
    }

    private void Exit(ref StatePlayback playback)
    {
        if (playback.IsEntered)
            Queue(StateCallback.Kind.Exit, playback);
        playback.IsEntered = false;
    }

    private void Queue(StateCallback.Kind kind, in StatePlayback playback)
    {
        if (kind != StateCallback.Kind.Update || playback.State.Behaviours.Length > 0)
            owner.Add(new StateCallback(kind, playback.State, playback.Describe(owner), index));
    }
}
