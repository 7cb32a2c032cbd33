using System.Numerics;

namespace Engine;

/// <summary>The names under which a property block can say what shaders are told of a single object, in place of what the engine finds out.</summary>
public static class ObjectValues
{
    /// <summary>Two vectors with the numbers of up to eight lights.</summary>
    public static readonly int LightIndices = Shader.Id("objectLights");

    /// <summary>How many lights there are in the second number; the third is 1 if the main light reaches the object.</summary>
    public static readonly int LightData = Shader.Id("objectLightData");

    /// <summary>Scale and offset of the object's part of the lightmap.</summary>
    public static readonly int LightmapScaleOffset = Shader.Id("objectLightmap");

    /// <summary>The light from all around in seven vectors, see <see cref="SphericalHarmonics.Write"/>.</summary>
    public static readonly int LightProbe = Shader.Id("lightProbe");

    /// <summary>What the object mirrors: two pictures at most.</summary>
    public static readonly IReadOnlyList<ReflectionValues> Reflections = [new(0), new(1)];

    /// <summary>Writes what a block says into an object's record.</summary>
    internal static void Apply(PropertySheet block, ref ObjectRecord record)
    {
        if (block.IndexOf(LightData) is >= 0 and var data)
        {
            record.LightCount = (uint)Math.Clamp(block.At(data).Vector.Y, 0f, ObjectRecord.MostLights);
            record.MainLight = block.At(data).Vector.Z > 0f ? 1u : 0u;
        }
        if (block.IndexOf(LightIndices) is >= 0 and var indices && block.At(indices).Reference is Vector4[] { Length: >= 2 } lights)
            (record.Lights0, record.Lights1) = (Pack(lights[0]), Pack(lights[1]));
        if (block.IndexOf(LightmapScaleOffset) is >= 0 and var map)
            record.LightmapScaleOffset = block.At(map).Vector;
    }

    private static uint Pack(Vector4 numbers) =>
        (byte)numbers.X | (uint)(byte)numbers.Y << 8 | (uint)(byte)numbers.Z << 16 | (uint)(byte)numbers.W << 24;
}
