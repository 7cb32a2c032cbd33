using System.Numerics;

namespace SrpEngine;

/// <summary>Textures and matrices of shadow maps.</summary>
public static class ShadowUtils
{
    private static readonly int shadowBiasId = Shader.Id("_ShadowBias");
    private static readonly int lightDirectionId = Shader.Id("_LightDirection");

    /// <summary>A depth texture that shaders sample with hardware comparison.</summary>
    public static RenderTexture GetTemporaryShadowTexture(int width, int height, int bits)
    {
        var texture = RenderTexture.GetTemporary(new RenderTextureDescriptor(width, height, RenderTextureFormat.Shadowmap, bits));
        texture.Name = "ShadowMap";
        return texture;
    }

    /// <summary>From the world to the texture, depth included.</summary>
    public static Matrix4 GetShadowTransform(in Matrix4 projection, in Matrix4 view)
    {
        // Clip space runs from −1 to 1, textures and their depth from 0 to 1.
        var toTexture = Matrix4.Translation(new Vector3(0.5f)) * Matrix4.Scaling(new Vector3(0.5f));
        return toTexture * projection * view;
    }

    /// <summary>Narrows a slice's transform to its tile of a larger map.</summary>
    public static void ApplySliceTransform(ShadowSliceData slice, int atlasWidth, int atlasHeight)
    {
        var scale = new Vector3((float)slice.resolution / atlasWidth, (float)slice.resolution / atlasHeight, 1f);
        var offset = new Vector3((float)slice.offsetX / atlasWidth, (float)slice.offsetY / atlasHeight, 0f);
        slice.shadowTransform = Matrix4.Translation(offset) * Matrix4.Scaling(scale) * slice.shadowTransform;
    }

    /// <summary>Sets the light direction and shadow bias for the shadow caster pass.</summary>
    public static void SetupShadowCasterConstantBuffer(CommandBuffer cmd, in VisibleLight shadowLight, Vector4 shadowBias)
    {
        cmd.SetGlobalVector(shadowBiasId, shadowBias);
        cmd.SetGlobalVector(lightDirectionId, shadowLight.Source);
    }

    /// <summary>The largest square tiles of which that many fit into a map.</summary>
    public static int GetMaxTileResolutionInAtlas(int atlasWidth, int atlasHeight, int tileCount)
    {
        var resolution = Math.Min(atlasWidth, atlasHeight);
        while (resolution > 1 && atlasWidth / resolution * (atlasHeight / resolution) < tileCount)
            resolution /= 2;
        return resolution;
    }
}
