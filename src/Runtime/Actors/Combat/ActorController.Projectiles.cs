using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Brennik;

public sealed partial class ActorController
{
    /// <summary>Stands in for the time of flight while effects are switched off.</summary>
    private const float HiddenFlightSeconds = 0.5f;

    /// <summary>Launches the projectile of an action at the hurt point. Without one, the hit is reported at once.</summary>
    [ScriptMember]
    public void PlayProjectile([AllowNull] string action, Transform? root, Transform? hurtPoint, Action? hited)
    {
        var index = Array.FindIndex(Projectiles, entry => entry.Action == action && !entry.Projectile.IsEmpty);
        if (index < 0)
        {
            hited.Raise();
        }
        else if (Triggers is { EnableEffect: false })
        {
            Scheduler.RunCoroutine(HitUnseen(hited));
        }
        else
        {
            var data = Projectiles[index];
            var origin = data.FromPosition != null ? data.FromPosition : Transform;
            Scheduler.RunCoroutine(Launch(data.Projectile, origin.Position, hurtPoint, hited));
        }
    }

    /// <summary>The component of a finished spawn. If the spawn failed or has none, this logs why, releases it and returns null.</summary>
    private static T? TakeSpawned<T>(WaitSpawnGameObject spawn) where T : Component
    {
        if (spawn.Error is not null)
        {
            Log.Error(spawn.Error);
            return null;
        }
        var instance = spawn.Instance;
        var component = instance.OrNull()?.GetComponent<T>();
        if (instance != null && component == null)
        {
            Log.Warning($"The prefab {instance.Name} has no {typeof(T).Name}.");
            PooledInstances.Release(instance);
        }
        return component;
    }

    private IEnumerator HitUnseen(Action? hited)
    {
        yield return new WaitSeconds(HiddenFlightSeconds);
        if (!IsDestroyed)
            hited.Raise();
    }

    private IEnumerator Launch(AssetID asset, Vector3 origin, Transform? hurtPoint, Action? hited)
    {
        var spawn = GameObjectPool.Instance.SpawnAsset(asset);
        yield return spawn;
        if (IsDestroyed)
        {
            PooledInstances.Release(spawn.Instance);
            yield break;
        }
        if (TakeSpawned<Projectile>(spawn) is not { } projectile)
        {
            hited.Raise();
            yield break;
        }
        projectile.Transform.Position = origin;
        projectile.Transform.LocalScale = Transform.LossyScale;
        projectile.GameObject.SetLayerRecursively(GameObject.Layer);
        projectile.Play(Transform.LossyScale, hurtPoint, GameObject.Layer, hited, () => PooledInstances.Release(projectile));
    }
}
