using System.Numerics;
using System.Runtime.InteropServices;

namespace SrpEngine;

/// <summary>Writes light probe coefficients into the property blocks of draws that the pipeline issues itself.</summary>
public static class LightProbeUtility
{
    /// <summary>Samples the light probe at one position.</summary>
    public static void SampleLightProbe(Vector3 position, PropertyBlock block)
    {
        Span<Vector4> vectors = stackalloc Vector4[SphericalHarmonics.VectorCount];
        SceneEnvironment.ProbeAt(position).Write(vectors);
        block.SetVectorArray(PerObjectProperties.LightProbe, vectors);
    }

    /// <summary>Samples a probe for each instance of an instanced draw.</summary>
    public static void SampleLightProbe(List<Vector3> positions, PropertyBlock block)
    {
        var probes = ListPool<SphericalHarmonics>.Get();
        foreach (var position in positions)
            probes.Add(SceneEnvironment.ProbeAt(position));
        block.SetLightProbes(CollectionsMarshal.AsSpan(probes));
        ListPool<SphericalHarmonics>.Release(probes);
    }
}
