using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A cubemap of the surroundings of a point, reflected by the objects inside its box.</summary>
public sealed class ReflectionProbe : Behaviour
{
    private static readonly List<ReflectionProbe> Running = [];

    public Cubemap? Texture;

    /// <summary>HDR decode values: a multiplier, and the exponent applied to alpha.</summary>
    public Vector4 HdrDecode = new(1f, 1f, 0f, 0f);

    /// <summary>The centre of the probe's box, relative to the object's position.</summary>
    public Vector3 Center;

    public Vector3 Size = new(10f);

    /// <summary>The probe's box in world space.</summary>
    public Bounds Bounds => new(Transform.Position + Center, Size * 0.5f);

    /// <summary>Those that are switched on.</summary>
    public static ReadOnlySpan<ReflectionProbe> All => CollectionsMarshal.AsSpan(Running);

    /// <summary>Adds the probes whose boxes intersect the frustum.</summary>
    internal static void FindVisible(ReadOnlySpan<Plane> planes, List<ReflectionProbe> found)
    {
        foreach (var probe in Running)
        {
            if (Frustum.Intersects(planes, probe.Bounds))
                found.Add(probe);
        }
    }

    protected override void OnEnable() => Running.Add(this);

    protected override void OnDisable() => Running.Remove(this);
}
