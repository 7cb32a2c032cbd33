using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Brennik;

// The routines on the scheduler outlive a deactivated model, so they check for its destruction after their waits.
public sealed partial class ActorController
{
    private const int MinHitWeight = 10;
    private const int MaxHitWeight = 98;

    /// <summary>Shows an action's hurt effect and its series of hit effects on a target, and reports each hit.</summary>
    [ScriptMember]
    public void PlayHurtShow([AllowNull] string skillAction, Transform? root, Transform? hurtPoint, Action? perHit)
    {
        var data = FindHurt(skillAction);
        if (!data.HurtEffect.IsEmpty)
            Scheduler.RunCoroutine(ShowHurt(data, data.HurtPosition == HurtPositionEnum.HurtPoint ? hurtPoint : root));
        if (data.HitCount <= 0)
            perHit.Raise();
        else
            Scheduler.RunCoroutine(ShowHits(data, root, hurtPoint, perHit));
    }

    /// <summary>Splits an action's damage at random between its hits, and reports each fraction in its time. They add up to 1.</summary>
    [ScriptMember]
    public void PlayHurt([AllowNull] string skillAction, Action<float>? perHit)
    {
        var data = FindHurt(skillAction);
        if (perHit is null)
            return;
        if (data.HitCount <= 0)
            perHit.Raise(1f);
        else
            Scheduler.RunCoroutine(ReportFractions(data, perHit));
    }

    /// <summary>Shows the model's own effect for being hit.</summary>
    [ScriptMember]
    public void PlayBeHurt()
    {
        if (!beHurtEffecct.IsEmpty && GameObject.ActiveInHierarchy)
            StartRoutine(ShowBeHurt(beHurtPosition != null ? beHurtPosition : Transform));
    }

    /// <summary>An unknown action gets the empty entry: no effects and a single hit.</summary>
    private HurtData FindHurt(string? action) => Array.Find(Hurts, entry => entry.Action == action);

    private IEnumerator ShowHurt(HurtData data, Transform? anchor)
    {
        var present = new PooledReference<Transform>(anchor);
        var spawn = GameObjectPool.Instance.SpawnAsset(data.HurtEffect);
        yield return spawn;
        ShowEffect(spawn, present.Target, data.HurtRotation);
    }

    private IEnumerator ShowHits(HurtData data, Transform? root, Transform? hurtPoint, Action? perHit)
    {
        var anchor = new PooledReference<Transform>(data.HitPosition == HurtPositionEnum.HurtPoint ? hurtPoint : root);
        for (var hit = 0; hit < data.HitCount; hit++)
        {
            if (!data.HitEffect.IsEmpty)
            {
                var spawn = GameObjectPool.Instance.SpawnAsset(data.HitEffect);
                yield return spawn;
                if (IsDestroyed || root == null || hurtPoint == null)
                {
                    PooledInstances.Release(spawn.Instance);
                    yield break;
                }
                ShowEffect(spawn, anchor.Target, data.HitRotation);
            }
            perHit.Raise();
            yield return new WaitSeconds(data.HitInterval);
        }
    }

    private IEnumerator ReportFractions(HurtData data, Action<float> perHit)
    {
        var weights = new int[data.HitCount];
        for (var hit = 0; hit < weights.Length; hit++)
            weights[hit] = RandomNumbers.Range(MinHitWeight, MaxHitWeight + 1);
        float sum = weights.Sum();
        foreach (var weight in weights)
        {
            perHit.Raise(weight / sum);
            yield return new WaitSeconds(data.HitInterval);
            if (IsDestroyed)
                yield break;
        }
    }

    private IEnumerator ShowBeHurt(Transform anchor)
    {
        var spawn = GameObjectPool.Instance.SpawnAsset(beHurtEffecct);
        yield return spawn;
        if (TakeEffect(spawn, anchor) is not { } effect)
            yield break;
        if (beHurtAttach)
            effect.Transform.SetParent(anchor, keepWorldTransform: false);
        else
            effect.Transform.SetPositionAndRotation(anchor.Position, anchor.Rotation);
        effect.PlayAndRelease();
    }

    private void ShowEffect(WaitSpawnGameObject spawn, Transform? anchor, HurtRotationEnum rotation)
    {
        if (TakeEffect(spawn, anchor) is not { } effect)
            return;
        effect.Transform.Position = anchor!.Position;
        effect.Transform.Rotation = rotation == HurtRotationEnum.HitDirection
            ? Rotations.Look((anchor.Position - Transform.Position) with { Y = 0f })
            : anchor.Rotation;
        effect.PlayAndRelease();
    }

    /// <summary>An instance that arrives after its model or its anchor has gone is released.</summary>
    private EffectControl? TakeEffect(WaitSpawnGameObject spawn, Transform? anchor)
    {
        if (!IsDestroyed && anchor != null)
            return TakeSpawned<EffectControl>(spawn);
        PooledInstances.Release(spawn.Instance);
        return null;
    }
}
