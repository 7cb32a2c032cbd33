using System.Numerics;

namespace Engine;

// Per-object reflection probe assignment.
public sealed partial class CullingResults
{
    private static CullingResults? lastProbeAssignment;

    /// <summary>Assigns each visible renderer the smallest probe that contains its centre.</summary>
    /// <returns>False if the camera sees no probe at all.</returns>
    internal bool AssignProbes()
    {
        if (probes.Count == 0)
            return false;
        if (ReferenceEquals(lastProbeAssignment, this))
            return true;
        lastProbeAssignment = this;
        foreach (var slot in Slots)
            RendererTable.Rows[slot].Probe = RendererTable.Rows[slot].UsesReflectionProbes ? FindProbeContaining(RendererTable.Center(slot)) : null;
        return true;
    }

    private void ClearProbes()
    {
        probes.Clear();
        if (ReferenceEquals(lastProbeAssignment, this))
            lastProbeAssignment = null;
    }

    private ReflectionProbe? FindProbeContaining(Vector3 point)
    {
        ReflectionProbe? best = null;
        var smallest = float.PositiveInfinity;
        foreach (var probe in probes)
        {
            var size = probe.Size.X * probe.Size.Y * probe.Size.Z;
            if (size >= smallest || probe.Texture == null || !probe.Bounds.Contains(point))
                continue;
            (best, smallest) = (probe, size);
        }
        return best;
    }
}
