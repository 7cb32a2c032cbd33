using System.Numerics;

namespace Engine;

// Which lights reach which object.
public sealed partial class CullingResults
{
    private static CullingResults? listedLast;

    private bool lightsAreListed;

    /// <summary>Writes the strongest lights that touch each visible object into its record.</summary>
    internal void ListLights()
    {
        if (lightsAreListed && ReferenceEquals(listedLast, this))
            return;
        lightsAreListed = true;
        listedLast = this;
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
            ListLights(slot, points);
    }

    private static void ListLights(int slot, ReadOnlySpan<(Vector3 Position, float Range, float Power, int Index)> points)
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
            var place = count;
            while (place > 0 && strengths[place - 1] < strength)
                place--;
            if (place == InstanceData.MaxLights)
                continue;
            count = Math.Min(count + 1, InstanceData.MaxLights);
            for (var i = count - 1; i > place; i--)
                (strengths[i], indices[i]) = (strengths[i - 1], indices[i - 1]);
            (strengths[place], indices[place]) = (strength, (byte)index);
        }
        record.LightCount = (uint)count;
        record.Lights0 = BitConverter.ToUInt32(indices);
        record.Lights1 = BitConverter.ToUInt32(indices[4..]);
    }
}
