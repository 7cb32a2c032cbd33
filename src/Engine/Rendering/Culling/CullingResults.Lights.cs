using System.Numerics;

namespace Engine;

// Per-object light assignment.
public sealed partial class CullingResults
{
    private static CullingResults? lastLightAssignment;

    private bool lightsAreAssigned;

    /// <summary>Stores the indices of the strongest lights that touch each visible renderer in its per-object data.</summary>
    internal void AssignLights()
    {
        if (lightsAreAssigned && ReferenceEquals(lastLightAssignment, this))
            return;
        lightsAreAssigned = true;
        lastLightAssignment = this;
        Span<(Vector3 Position, float Range, float Power, int Index)> points = stackalloc (Vector3, float, float, int)[Math.Min(lights.Count, 64)];
        var count = 0;
        for (var i = 0; i < points.Length; i++)
        {
            if (lightIndexMap[i] < 0)
                continue;
            var light = lights[i];
            var power = light.FinalColor.R + light.FinalColor.G + light.FinalColor.B;
            var range = light.Type == LightType.Directional ? float.PositiveInfinity : light.Range;
            points[count++] = (light.LocalToWorld.Position, range, power, lightIndexMap[i]);
        }
        points = points[..count];
        foreach (var slot in Slots)
            AssignLights(slot, points);
    }

    private static void AssignLights(int slot, ReadOnlySpan<(Vector3 Position, float Range, float Power, int Index)> points)
    {
        ref var record = ref RendererTable.Records[slot];
        record.LightCount = 0;
        if (points.IsEmpty)
            return;
        var bounds = new Bounds(
            new Vector3(RendererTable.CenterX[slot], RendererTable.CenterY[slot], RendererTable.CenterZ[slot]),
            new Vector3(RendererTable.ExtentX[slot], RendererTable.ExtentY[slot], RendererTable.ExtentZ[slot]));
        Span<byte> indices = stackalloc byte[InstanceData.MaxLights];
        Span<float> strengths = stackalloc float[InstanceData.MaxLights];
        var count = 0;
        foreach (var (position, range, power, index) in points)
        {
            var distance = bounds.SquaredDistance(position);
            if (distance > range * range)
                continue;
            var strength = float.IsInfinity(range) ? float.MaxValue : power / MathF.Max(distance, 0.01f);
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
        record.LightCount = (uint)count;
        record.Lights0 = BitConverter.ToUInt32(indices);
        record.Lights1 = BitConverter.ToUInt32(indices[4..]);
    }
}
