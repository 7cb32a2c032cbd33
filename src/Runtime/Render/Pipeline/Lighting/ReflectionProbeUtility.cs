using System.Numerics;

namespace SrpEngine;

/// <summary>Writes what there is to mirror into property blocks of things that the pipeline draws itself.</summary>
public static class ReflectionProbeUtility
{
    /// <summary>The first two probes with a picture that the camera sees.</summary>
    public static void SampleReflectionProbe(PipelineContext context, PropertyBlock block)
    {
        var index = 0;
        foreach (var probe in context.cullingResults.VisibleReflectionProbes)
        {
            if (probe != null && probe.Texture != null && index < PerObjectProperties.Reflections.Count)
                UpdateReflectionProbeMaterialProperty(block, probe, index++, weight: 1f);
        }
    }

    /// <param name="block">Gets the values.</param>
    /// <param name="probe">The probe.</param>
    /// <param name="effectiveProbeIndex">0 or 1; nothing is written for others.</param>
    /// <param name="weight">The first probe's share.</param>
    public static void UpdateReflectionProbeMaterialProperty(PropertyBlock block, ReflectionProbe probe, int effectiveProbeIndex, float weight)
    {
        if (effectiveProbeIndex < 0 || effectiveProbeIndex >= PerObjectProperties.Reflections.Count)
            return;
        var ids = PerObjectProperties.Reflections[effectiveProbeIndex];
        var box = probe.Bounds;
        block.SetTexture(ids.Cube, probe.Texture);
        block.SetVector(ids.Decode, probe.HdrDecode);
        block.SetVector(ids.BoxMin, new Vector4(box.Min, effectiveProbeIndex == 0 ? weight : 0f));
        block.SetVector(ids.BoxMax, new Vector4(box.Max, 0f));
        block.SetVector(ids.Position, new Vector4(probe.Transform.Position, 0f));
    }
}
