using System.Numerics;

namespace SrpEngine;

/// <summary>Writes the light from all around into property blocks of things that the pipeline draws itself.</summary>
public static class LightProbeUtility
{
    private const int VectorCount = 7;

    /// <summary>The light at one place.</summary>
    public static void SampleLightProbe(Vector3 position, PropertyBlock block)
    {
        Span<Vector4> vectors = stackalloc Vector4[VectorCount];
        SceneEnvironment.ProbeAt(position).Write(vectors);
        block.SetVectorArray(PerObjectProperties.LightProbe, vectors);
    }

    /// <summary>The light for copies at many places, which share that of their middle.</summary>
    public static void SampleLightProbe(List<Vector3> positions, PropertyBlock block)
    {
        var middle = Vector3.Zero;
        foreach (var position in positions)
            middle += position / positions.Count;
        SampleLightProbe(middle, block);
    }
}
