using System.Numerics;

namespace Engine;

/// <summary>All running lights.</summary>
internal static class LightTable
{
    private static readonly LinkedList<Light> Lights = [];

    public static void Add(Light light) => Lights.AddLast(light.TableNode);

    public static void Remove(Light light) => Lights.Remove(light.TableNode);

    /// <summary>The directional light with the highest intensity, which is the sun unless the scene names one.</summary>
    public static Light? BrightestDirectionalLight()
    {
        Light? best = null;
        foreach (var light in Lights)
        {
            if (light.Type == LightType.Directional && (best == null || light.Intensity > best.Intensity))
                best = light;
        }
        return best;
    }

    /// <summary>Adds the lights that intersect the frustum: directional ones first, then by distance.</summary>
    public static void FindVisible(in CullingParameters parameters, List<VisibleLight> found)
    {
        foreach (var light in Lights)
        {
            if (light.Intensity <= 0f || (light.Type != LightType.Directional && !IntersectsFrustum(light, parameters.Planes)))
                continue;
            found.Add(new VisibleLight(light, light.Type, light.FinalColor, light.Range, light.SpotAngle, light.Transform.LocalToWorld));
        }
        ByDistance.Origin = parameters.Origin;
        found.Sort(ByDistance.Compare);
    }

    private static bool IntersectsFrustum(Light light, ReadOnlySpan<Plane> planes)
    {
        var position = light.Transform.Position;
        foreach (ref readonly var plane in planes)
        {
            if (Vector3.Dot(plane.Normal, position) + plane.D < -light.Range)
                return false;
        }
        return true;
    }

    /// <summary>A static comparison, because a list that sorts with a comparer object allocates a delegate each time.</summary>
    private static class ByDistance
    {
        public static Vector3 Origin { get; set; }

        public static int Compare(VisibleLight a, VisibleLight b)
        {
            var kind = (b.Type == LightType.Directional).CompareTo(a.Type == LightType.Directional);
            if (kind != 0)
                return kind;
            var distance = a.Type == LightType.Directional
                ? b.Light!.Intensity.CompareTo(a.Light!.Intensity)
                : Vector3.DistanceSquared(a.LocalToWorld.Position, Origin).CompareTo(Vector3.DistanceSquared(b.LocalToWorld.Position, Origin));
            return distance != 0 ? distance : a.Light!.InstanceId.CompareTo(b.Light!.InstanceId);
        }
    }
}
