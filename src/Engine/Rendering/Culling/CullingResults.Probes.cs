using System.Numerics;

namespace Engine;

// What each object mirrors.
public sealed partial class CullingResults
{
    private static CullingResults? chosenLast;

    /// <summary>Finds the smallest probe round the middle of each visible object.</summary>
    /// <returns>False if the camera sees no probe at all.</returns>
    internal bool ChooseProbes()
    {
        if (probes.Count == 0)
            return false;
        if (ReferenceEquals(chosenLast, this))
            return true;
        chosenLast = this;
        foreach (var slot in Slots)
            RendererTable.Probes[slot] = ProbeRound(new Vector3(RendererTable.CenterX[slot], RendererTable.CenterY[slot], RendererTable.CenterZ[slot]));
        return true;
    }

    private void ForgetProbes()
    {
        probes.Clear();
        if (ReferenceEquals(chosenLast, this))
            chosenLast = null;
    }

    private ReflectionProbe? ProbeRound(Vector3 point)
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
