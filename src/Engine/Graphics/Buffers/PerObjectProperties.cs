using System.Numerics;

namespace Engine;

/// <summary>The names under which a property block can say what shaders are told of a single object, in place of what the engine finds out.</summary>
public static class PerObjectProperties
{
    /// <summary>Two vectors with the indices of up to eight lights.</summary>
    public static readonly int LightIndices = Shader.Id("objectLights");

    /// <summary>How many lights there are in the second number; the third is 1 if the main light reaches the object.</summary>
    public static readonly int LightData = Shader.Id("objectLightData");

    /// <summary>Scale and offset of the object's part of the lightmap.</summary>
    public static readonly int LightmapScaleOffset = Shader.Id("objectLightmap");

    /// <summary>The light from all around in seven vectors, see <see cref="SphericalHarmonics.Write"/>.</summary>
    public static readonly int LightProbe = Shader.Id("lightProbe");

    /// <summary>What the object mirrors: two pictures at most.</summary>
    public static readonly IReadOnlyList<ReflectionProbeProperties> Reflections = [new(0), new(1)];

    /// <summary>Writes what a block says into an object's instance.</summary>
    internal static void Apply(PropertySheet block, ref InstanceData instance)
    {
        if (block.IndexOf(LightData) is >= 0 and var data)
        {
            instance.LightCount = (uint)Math.Clamp(block.At(data).Vector.Y, 0f, InstanceData.MaxLights);
            instance.MainLight = block.At(data).Vector.Z > 0f ? 1u : 0u;
        }
        if (block.IndexOf(LightIndices) is >= 0 and var indices && block.At(indices).Reference is Vector4[] { Length: >= 2 } lights)
            (instance.Lights0, instance.Lights1) = (Pack(lights[0]), Pack(lights[1]));
        if (block.IndexOf(LightmapScaleOffset) is >= 0 and var map)
            instance.LightmapScaleOffset = block.At(map).Vector;
    }

    private static uint Pack(Vector4 indices) =>
        (byte)indices.X | (uint)(byte)indices.Y << 8 | (uint)(byte)indices.Z << 16 | (uint)(byte)indices.W << 24;
}
