using System.Numerics;

namespace Engine;

/// <summary>A picture of all that surrounds a place, for the things near it to mirror.</summary>
public sealed class ReflectionProbe : Behaviour
{
    private static readonly List<ReflectionProbe> Running = [];

    /// <summary>A <see cref="Cubemap"/>.</summary>
    public Texture? Texture;

    /// <summary>How the texture's colours become light: a factor, and the exponent of alpha.</summary>
    public Vector4 HdrDecode = new(1f, 1f, 0f, 0f);

    /// <summary>The middle of the box within which things mirror it, from the object's place.</summary>
    public Vector3 Center;

    public Vector3 Size = new(10f);

    /// <summary>The box in the world.</summary>
    public Bounds Bounds => new(Transform.Position + Center, Size * 0.5f);

    /// <summary>Adds the probes whose boxes reach into the planes.</summary>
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
