using System.Numerics;

namespace SrpEngine;

/// <summary>Writes reflection probes into the property blocks of draws that the pipeline issues itself.</summary>
public static class ReflectionProbeUtility
{
    /// <summary>Writes the first two visible probes that have a cubemap.</summary>
    public static void SampleReflectionProbe(PipelineContext context, PropertyBlock block)
    {
        var index = 0;
        foreach (var probe in context.cullingResults.VisibleReflectionProbes)
        {
            if (probe != null && probe.Texture != null && index < PerObjectProperties.Reflections.Count)
                UpdateReflectionProbeMaterialProperty(block, probe, index++, weight: 1f);
        }
    }

    /// <summary>Has a material's shader sample the cubemaps that a block got, if there are any.</summary>
    public static void SelectVariant(Material material, PropertyBlock block) =>
        material.SetKeyword("_REFLECTIONS", block.HasProperty(PerObjectProperties.Reflections[0].Cube));

    /// <param name="block">Gets the values.</param>
    /// <param name="probe">The probe.</param>
    /// <param name="effectiveProbeIndex">0 or 1; nothing is written for others.</param>
    /// <param name="weight">The blend weight of the first probe.</param>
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
