using System.Numerics;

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

    /// <summary>Samples one probe, at the centroid, for instances at many positions.</summary>
    public static void SampleLightProbe(List<Vector3> positions, PropertyBlock block)
    {
        var centroid = Vector3.Zero;
        foreach (var position in positions)
            centroid += position / positions.Count;
        SampleLightProbe(centroid, block);
    }
}
