using System.Numerics;

namespace Engine;

// Per-object light assignment.
public sealed partial class CullingResults
{
    private const int MaxCandidates = 64;

    private static CullingResults? lastLightAssignment;

    private bool lightsAreAssigned;

    private readonly record struct Candidate(Vector3 Position, float Range, float Power, int Index, bool IsBaked);

    /// <summary>Stores the indices of the strongest lights that touch each visible renderer in its per-object data.</summary>
    /// <param name="source">The results whose lights are in the shaders' arrays; a second culling pass must use their indices.</param>
    internal void AssignLights(CullingResults source)
    {
        if (lightsAreAssigned && source.lightsAreAssigned && ReferenceEquals(lastLightAssignment, this))
            return;
        lightsAreAssigned = source.lightsAreAssigned = true;
        lastLightAssignment = this;
        Span<Candidate> candidates = stackalloc Candidate[Math.Min(source.lights.Count, MaxCandidates)];
        var count = 0;
        for (var i = 0; i < candidates.Length; i++)
        {
            if (source.lightIndexMap[i] < 0)
                continue;
            var light = source.lights[i];
            var power = light.FinalColor.R + light.FinalColor.G + light.FinalColor.B;
            var range = light.Type == LightType.Directional ? float.PositiveInfinity : light.Range;
            candidates[count++] = new Candidate(light.LocalToWorld.Position, range, power, source.lightIndexMap[i], light.Light != null && light.Light.IsBaked);
        }
        foreach (var slot in Slots)
            AssignLights(slot, candidates[..count]);
    }

    private static void AssignLights(int slot, ReadOnlySpan<Candidate> candidates)
    {
        ref var instance = ref RendererTable.Instances[slot];
        instance.LightCount = 0;
        if (candidates.IsEmpty)
            return;
        var bounds = new Bounds(RendererTable.Center(slot), new Vector3(RendererTable.ExtentX[slot], RendererTable.ExtentY[slot], RendererTable.ExtentZ[slot]));
        Span<byte> indices = stackalloc byte[InstanceData.MaxLights];
        Span<float> strengths = stackalloc float[InstanceData.MaxLights];
        var count = 0;
        foreach (var (position, range, power, index, isBaked) in candidates)
        {
            if (isBaked && RendererTable.IsLightmapped(slot))
                continue;
            var strength = float.IsInfinity(range) ? float.MaxValue : power * VisibleLight.Falloff(bounds.SquaredDistance(position), range);
            if (strength == 0f)
                continue;
            var rank = count;
            while (rank > 0 && strengths[rank - 1] < strength)
                rank--;
            if (rank == InstanceData.MaxLights)
                continue;
            count = Math.Min(count + 1, InstanceData.MaxLights);
            for (var i = count - 1; i > rank; i--)
                (strengths[i], indices[i]) = (strengths[i - 1], indices[i - 1]);
            (strengths[rank], indices[rank]) = (strength, (byte)index);
        }
        instance.LightCount = (uint)count;
        instance.Lights0 = BitConverter.ToUInt32(indices);
        instance.Lights1 = BitConverter.ToUInt32(indices[4..]);
    }
}
