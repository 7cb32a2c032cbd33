using System.Numerics;

namespace Engine;

/// <summary>Where a ray has hit a collider; all zero and null after a miss.</summary>
[ScriptType("Engine.RayHit")]
public readonly record struct RayHit
{
    [ScriptMember] public Vector3 Point { get; init; }

    /// <summary>At right angles to the surface, of length 1.</summary>
    [ScriptMember] public Vector3 Normal { get; init; }

    /// <summary>From the origin of the ray.</summary>
    [ScriptMember] public float Distance { get; init; }

    [ScriptMember] public Collider? Collider { get; init; }

    internal static RayHit On(Collider collider, in ExactHit hit) => new()
    {
        Point = (Vector3)hit.Point,
        Normal = (Vector3)(hit.Normal * (1.0 / hit.Normal.Length)),
        Distance = (float)hit.T,
        Collider = collider,
    };
}
