using System.Numerics;

namespace Brennik;

/// <summary>Spawns and releases the pooled instances of short-lived effects.</summary>
internal static class PooledInstances
{
    /// <summary>Plays an instance of a prefab once. A null rotation keeps the one that the instance has.</summary>
    public static void PlayEffect(EffectControl prefab, Vector3 position, Quaternion? rotation, Vector3 scale, int layer)
    {
        var effect = GameObjectPool.Instance.Spawn(prefab);
        if (effect == null)
            return;
        effect.Transform.SetPositionAndRotation(position, rotation ?? effect.Transform.Rotation);
        effect.Transform.LocalScale = scale;
        effect.GameObject.SetLayerRecursively(layer);
        effect.PlayAndRelease();
    }

    /// <summary>Returns an instance to the pool, unless it is null or being destroyed.</summary>
    public static void Release(GameObject? instance)
    {
        if (instance is { IsDying: false, IsTearingDown: false })
            GameObjectPool.Instance.Free(instance);
    }

    public static void Release(Component component) => Release(component.GameObject);
}
