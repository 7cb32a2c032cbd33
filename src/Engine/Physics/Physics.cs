using System.Numerics;

namespace Engine;

/// <summary>Casts rays at the colliders of the world. Moves made earlier in the same frame count; disabled colliders don't.</summary>
[ScriptType("Engine.Physics")]
public static partial class Physics
{
    /// <summary>Rays pass through this layer unless they ask for it.</summary>
    public const int UnhitLayer = 2;

    public const int AllLayers = -1;

    public const int DefaultLayers = ~(1 << UnhitLayer);

    /// <summary>Metres per second, each second.</summary>
    [ScriptMember] public static Vector3 Gravity { get; } = new(0f, -9.81f, 0f);

    /// <summary>Finds the nearest collider that the ray hits from outside.</summary>
    /// <param name="origin">Where the ray starts.</param>
    /// <param name="direction">Any length but 0.</param>
    /// <param name="hit">The hit; all zero on a miss.</param>
    /// <param name="maxDistance">Metres.</param>
    /// <param name="layerMask">A bit for each layer that counts.</param>
    [ScriptMember]
    public static bool Raycast(Vector3 origin, Vector3 direction, out RayHit hit, float maxDistance = float.PositiveInfinity, int layerMask = DefaultLayers)
    {
        var nearest = new NearestHit(Normalized(origin, direction), maxDistance, layerMask);
        Sync();
        Colliders.Cast(ref nearest);
        hit = nearest.Result;
        return nearest.Collider != null;
    }

    /// <inheritdoc cref="Raycast(Vector3, Vector3, out RayHit, float, int)"/>
    public static bool Raycast(Ray ray, out RayHit hit, float maxDistance = float.PositiveInfinity, int layerMask = DefaultLayers) =>
        Raycast(ray.Origin, ray.Direction, out hit, maxDistance, layerMask);

    /// <summary>How far a ray gets: to its first hit, or the whole distance. Unlike a hit, a number reaches scripts without allocating.</summary>
    [ScriptMember]
    public static float FreeDistance(Vector3 origin, Vector3 direction, float maxDistance, int layerMask = DefaultLayers) =>
        Raycast(origin, direction, out var hit, maxDistance, layerMask) ? hit.Distance : maxDistance;

    /// <summary>
    /// Writes the nearest hit on each collider along the ray into the array, in no order, and returns their number. If there
    /// are more than fit, the nearest are kept.
    /// </summary>
    public static int RaycastAll(Vector3 origin, Vector3 direction, RayHit[] hits, float maxDistance = float.PositiveInfinity, int layerMask = DefaultLayers)
    {
        if (hits.Length == 0)
            return 0;
        var all = new AllHits(Normalized(origin, direction), maxDistance, layerMask, hits);
        Sync();
        Colliders.Cast(ref all);
        return all.Count;
    }

    internal static ExactRay Normalized(Vector3 origin, Vector3 direction)
    {
        var length = ((Double3)direction).Length;
        return new ExactRay(origin, (Double3)direction * (length > 0.0 ? 1.0 / length : 0.0));
    }
}
