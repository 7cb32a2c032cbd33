using System.Numerics;

namespace Engine;

/// <summary>The properties with which a property block overrides the engine's per-object lighting data.</summary>
public static class PerObjectProperties
{
    /// <summary>Two vectors with the indices of up to eight lights.</summary>
    public static readonly int LightIndices = Shader.Id("objectLights");

    /// <summary>y is the light count; z is 1 if the main light reaches the object.</summary>
    public static readonly int LightData = Shader.Id("objectLightData");

    /// <summary>Scale and offset of the object's region of the lightmap; an array gives each instance its own.</summary>
    public static readonly int LightmapScaleOffset = Shader.Id("objectLightmap");

    /// <summary>The lightmap's colour texture, sampled under the keyword LIGHTMAP_ON.</summary>
    public static readonly int Lightmap = Shader.Id("lightmapTexture");

    /// <summary>The lightmap's HDR decode values: a multiplier, and the exponent applied to alpha.</summary>
    public static readonly int LightmapDecode = Shader.Id("lightmapDecode");

    /// <summary>The lightmap's shadow mask, sampled under the keyword SHADOWS_SHADOWMASK.</summary>
    public static readonly int ShadowMask = Shader.Id("shadowMaskTexture");

    /// <summary>The ambient light probe as seven vectors, see <see cref="SphericalHarmonics.Write"/>.</summary>
    public static readonly int LightProbe = Shader.Id("lightProbe");

    /// <summary>The storage block with a light probe for each instance, see <see cref="PropertyBlock.SetLightProbes"/>.</summary>
    internal static readonly int InstanceProbes = Shader.Id("InstanceProbes");

    internal const int VectorsPerProbe = 7;

    /// <summary>The two reflection probes that an object can blend.</summary>
    public static readonly IReadOnlyList<ReflectionProbeProperties> Reflections = [new(0), new(1)];

    /// <summary>Applies a block's overrides to an instance.</summary>
    internal static void Apply(PropertySheet block, ref InstanceData instance)
    {
        if (block.IndexOf(LightData) is >= 0 and var data)
        {
            instance.LightCount = (uint)Math.Clamp(block.At(data).Vector.Y, 0f, InstanceData.MaxLights);
            instance.MainLight = block.At(data).Vector.Z > 0f ? 1u : 0u;
        }
        if (block.IndexOf(LightIndices) is >= 0 and var indices && block.At(indices).Elements<Vector4>() is { Length: >= 2 } lights)
            (instance.Lights0, instance.Lights1) = (Pack(lights[0]), Pack(lights[1]));
        if (block.IndexOf(LightmapScaleOffset) is >= 0 and var map && !block.At(map).IsArray)
            instance.LightmapScaleOffset = block.At(map).Vector;
    }

    private static uint Pack(Vector4 indices) =>
        (byte)indices.X | (uint)(byte)indices.Y << 8 | (uint)(byte)indices.Z << 16 | (uint)(byte)indices.W << 24;
}
