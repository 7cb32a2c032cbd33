using System.Collections;
using System.Numerics;
using Brennik;

/// <summary>Plays a pooled effect at the actor, at one of its nodes or at its target.</summary>
[Saved]
public sealed class ActorTriggerEffect : ActorTriggerBase
{
    private static readonly Logger Logger = LogSystem.GetLogger("ActorTriggerEffect");

    /// <summary>The instances that this trigger has started. Those that have finished are dropped when the next starts.</summary>
    private readonly List<PooledReference<EffectControl>> effects = [];

    private readonly OverrideSet hidden = new();

    /// <summary>Counts the stops of all effects and of looping ones, which also apply to those that are still loading.</summary>
    private (int All, int Looping) stops;

    private SignalHandle? stopHandle;

    [Saved("effectAsset")] public AssetID EffectAsset { get; set; } = AssetID.Empty;

    [Saved("playAtTarget")] public bool PlayerAtTarget { get; init; }

    /// <summary>A node of the actor that takes the place of its root.</summary>
    [Saved("referenceNode")] public Transform? ReferenceNode { get; init; }

    /// <summary>Makes the effect a child of what it is played at.</summary>
    [Saved("isAttach")] public bool IsAttach { get; init; }

    /// <summary>Turns an attached effect to face away from the actor, horizontally.</summary>
    [Saved("isRotation")] public bool IsRotation { get; init; }

    /// <summary>The animator event that stops this trigger's effects.</summary>
    [Saved("stopEvent")] public string StopEvent { get; init; } = "";

    /// <summary>Prefabs store this flag; it has no effect.</summary>
    [Saved("playAtPos")] public bool PlayerAtPos { get; init; }

    private bool IsOnActor => IsAttach && !PlayerAtTarget;

    private EffectControl[] Playing => [.. effects.Select(static started => started.Target).OfType<EffectControl>()];

    private EffectControl[] Looping => Array.FindAll(Playing, static effect => effect.IsLooping);

    public override void Init(ActorTriggers actorTriggers, AnimatorEventDispatcher dispatcher, IActorTarget target)
    {
        base.Init(actorTriggers, dispatcher, target);
        stopHandle = dispatcher.ListenEvent(StopEvent, (_, _) => StopEffects());
    }

    public override void Destroy()
    {
        base.Destroy();
        stopHandle?.Dispose();
        stopHandle = null;
    }

    /// <summary>Hides or shows the endless effects on a culled actor. Those elsewhere go on.</summary>
    public void SetIsCulled(bool isCulled)
    {
        if (!isCulled)
            hidden.Clear();
        else if (IsOnActor)
            Array.ForEach(Looping, effect => hidden.Set(GameObject.SuspendedState, effect.GameObject, true));
    }

    /// <summary>Ends the endless effects, as nobody else would when the actor has gone. The others may play to their end.</summary>
    public void EndLoops()
    {
        stops.Looping++;
        Stop(Looping);
    }

    /// <summary>Ends the effects if an event would have done so that won't come.</summary>
    /// <inheritdoc cref="StopEffects"/>
    public void SkipEvent(string eventName, bool isLate)
    {
        if (eventName == StopEvent)
            StopEffects(isLate);
    }

    /// <param name="isLate">Whether the effects would be over by now, so that those on the actor don't fade out.</param>
    public void StopEffects(bool isLate = false)
    {
        stops.All++;
        var playing = Playing;
        effects.Clear();
        Stop(playing, isLate);
    }

    protected override void OnEventTriggered(Transform source, Transform? target, AnimatorStateInfo state) =>
        Scheduler.RunCoroutine(SpawnEffect(source, target, state.SpeedMultiplier, state.StartsOver));

    private void Stop(EffectControl[] playing, bool isLate = false)
    {
        foreach (var effect in playing)
        {
            effect.Stop();
            // One that is hidden can't fade out.
            if (!effect.IsStopped && ((isLate && IsOnActor) || !effect.GameObject.ActiveInHierarchy))
                effect.Finish();
        }
        hidden.Clear();
    }

    private IEnumerator SpawnEffect(Transform source, Transform? target, float speed, bool startsOver)
    {
        var asset = EffectAsset;
        if (asset.IsEmpty)
        {
            Logger.LogWarning("Missing effect trigger's prefab.");
            yield break;
        }
        var deliverer = ReferenceNode != null ? ReferenceNode : source;
        var place = new PooledReference<Transform>(PlayerAtTarget ? target : deliverer);
        if (place.Target == null)
            yield break;
        var stopsBefore = stops;
        var spawn = GameObjectPool.Instance.SpawnAsset(asset);
        yield return spawn;
        if (TakeEffect(spawn, asset) is not { } effect)
            yield break;
        var isStopped = stops.All != stopsBefore.All || (effect.IsLooping && stops.Looping != stopsBefore.Looping);
        // An animator that starts over comes past the beginning of an aura again that has never ended.
        var isDouble = startsOver && effect.IsLooping && Looping.Length > 0;
        if (isStopped || isDouble || source == null || place.Target is not { } reference || deliverer == null)
        {
            PooledInstances.Release(effect);
            yield break;
        }
        effect.GameObject.SetLayerRecursively(source.GameObject.Layer);
        Place(effect.Transform, reference, deliverer);
        effects.RemoveAll(static started => started.Target == null);
        effects.Add(new(effect));

        // An effect's clock doesn't run backwards: it would never finish.
        effect.PlayAndRelease(speed == 0f ? 1f : Math.Abs(speed));
        if (ActorTriggers is { IsCulled: true })
            SetIsCulled(true);
    }

    private static EffectControl? TakeEffect(WaitSpawnGameObject spawn, AssetID asset)
    {
        if (spawn.Error is not null)
        {
            Logger.LogWarning("Load prefab {0} failed: {1}.", asset, spawn.Error);
            return null;
        }
        var instance = spawn.Instance;
        if (instance == null)
        {
            Logger.LogWarning("The prefab {0} get instance from pool failed.", asset);
            return null;
        }
        var effect = instance.GetComponent<EffectControl>();
        if (effect == null)
        {
            Logger.LogWarning("The prefab {0} does not has EffectControl.", asset);
            PooledInstances.Release(instance);
        }
        return effect;
    }

    private void Place(Transform effect, Transform reference, Transform deliverer)
    {
        if (!IsAttach)
        {
            effect.SetPositionAndRotation(reference.Position, reference.Rotation);
            effect.LocalScale = reference.LossyScale;
            return;
        }
        effect.SetParent(reference);
        effect.LocalPosition = Vector3.Zero;
        if (IsRotation)
            effect.Rotation = Rotations.Look((reference.Position - deliverer.Position) with { Y = 0f });
        else
            effect.LocalRotation = Quaternion.Identity;
        effect.LocalScale = reference.LocalScale;
    }
}
