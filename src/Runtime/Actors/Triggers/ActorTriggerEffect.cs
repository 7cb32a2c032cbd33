using System.Collections;
using System.Numerics;
using Brennik;

/// <summary>Plays a pooled effect at the actor, at one of its nodes or at its target.</summary>
[Saved]
public sealed class ActorTriggerEffect : ActorTriggerBase
{
    private static readonly Logger Logger = LogSystem.GetLogger("ActorTriggerEffect");

    /// <summary>The instances that this trigger has started, and what hides them. Those that have finished are dropped when the next starts.</summary>
    private readonly List<(PooledReference<EffectControl> Effect, Override<GameObject, bool> Hidden)> effects = [];

    /// <summary>Counts the stops of all effects and of looping ones, which also apply to those that are still loading.</summary>
    private (int All, int Looping) stops;

    private int loading;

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

    protected override bool IsGoingOn => loading > 0 || effects.Exists(static started => started.Effect.Target is { IsLooping: true });

    public override void SetHidden(bool isHidden)
    {
        foreach (var (effect, hidden) in effects)
        {
            if (isHidden && effect.Target is { IsLooping: true } looping)
                hidden.Set(looping.GameObject, true);
            else
                hidden.Clear();
        }
    }

    /// <summary>Effects that don't loop may play to their end.</summary>
    public override void EndLoops()
    {
        stops.Looping++;
        foreach (var (effect, _) in effects.ToArray())
        {
            if (effect.Target is { IsLooping: true } looping)
                Stop(looping);
        }
    }

    public override void SkipEvent(string eventName)
    {
        if (eventName == StopEvent)
            StopEffects();
    }

    public void StopEffects()
    {
        stops.All++;
        var started = effects.ToArray();
        effects.Clear();
        foreach (var (effect, _) in started)
        {
            if (effect.Target is { } playing)
                Stop(playing);
        }
    }

    protected override void OnEventTriggered(Transform source, Transform? target, AnimatorStateInfo state) =>
        Scheduler.RunCoroutine(SpawnEffect(source, target, state.SpeedMultiplier));

    private IEnumerator SpawnEffect(Transform source, Transform? target, float speed)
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
        loading++;
        yield return spawn;
        loading--;
        if (TakeEffect(spawn, asset) is not { } effect)
            yield break;
        var isStopped = stops.All != stopsBefore.All || (effect.IsLooping && stops.Looping != stopsBefore.Looping);
        if (isStopped || source == null || place.Target is not { } reference || deliverer == null)
        {
            PooledInstances.Release(effect);
            yield break;
        }
        effect.GameObject.SetLayerRecursively(source.GameObject.Layer);
        Place(effect.Transform, reference, deliverer);
        effects.RemoveAll(static started => started.Effect.Target == null);
        var hidden = new Override<GameObject, bool>(GameObject.SuspendedState);
        effects.Add((new(effect), hidden));

        // An effect's clock doesn't run backwards: it would never finish.
        effect.PlayAndRelease(speed == 0f ? 1f : Math.Abs(speed));
        effect.FinishEvent += hidden.Clear;
        if (ActorTriggers is { IsHidden: true })
            SetHidden(true);
    }

    private static void Stop(EffectControl effect)
    {
        effect.Stop();
        // A hidden effect can't fade out.
        if (GameObject.SuspendedState.ShownValue(effect.GameObject))
            effect.Finish();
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
