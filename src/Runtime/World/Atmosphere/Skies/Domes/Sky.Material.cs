/*
 * Copies the gradient, sun, moon and space fields to the sky material, which OnLateFrame passes in
 * every frame. Gradients reach the shader as one-texel-wide textures that Bake redraws only when
 * their dirty flag is set or the size has changed. Each layer switches a pair of keywords, and its
 * other values are written only while it is on.
 */
using System.Numerics;
using SrpEngine;

// Writing the sky's fields to its material.
public sealed partial class Sky
{
    private static readonly int StretchId = Shader.Id("_Stretch");
    private static readonly int ExposureId = Shader.Id("_Exposure");
    private static readonly int BlendTextureId = Shader.Id("_BlendTex");
    private static readonly int BlendFactorId = Shader.Id("_BlendFactor");
    private static readonly int SunColorId = Shader.Id("_SunColor");
    private static readonly int SunOffsetId = Shader.Id("_SunOffset");
    private static readonly int MoonTextureId = Shader.Id("_MoonTex");
    private static readonly int MoonDirectionSizeId = Shader.Id("_MoonDirSize");
    private static readonly int MoonAlphaId = Shader.Id("_MoonAlpha");
    private static readonly int SpaceTextureId = Shader.Id("_SpaceTex");
    private static readonly int SpaceRotationId = Shader.Id("_SpaceTrans");
    private static readonly int SpaceAlphaId = Shader.Id("_SpaceAlpha");

    /// <summary>
    /// Sets exactly one of the two keywords, and returns whether the caller needs to write the
    /// layer's values.
    /// </summary>
    private static bool SwitchLayer(Material material, string onKeyword, string offKeyword, float strength)
    {
        var isOn = strength > 0f;
        material.SetKeyword(onKeyword, isOn);
        material.SetKeyword(offKeyword, !isOn);
        return isOn;
    }

    private void ApplyGradients(Material material)
    {
        material.MainTexture = Bake(SkyGradient, ref _tex0, ref _tex0Dirty);
        material.SetFloat(StretchId, Stretch);
        material.SetFloat(ExposureId, Exposure);
        material.SetKeyword("BLEND_ON", isBlending);
        if (!isBlending)
            return;
        // The second texture is baked only during a blend, so a change to its gradient waits in
        // the dirty flag until then.
        material.SetTexture(BlendTextureId, Bake(_blendGradient, ref _tex1, ref _tex1Dirty));
        material.SetFloat(BlendFactorId, _blendFactor);
    }

    private void ApplyLayers(Material material)
    {
        // The strength is the colour's weighted brightness: (0.51, 0.32, 0.03) gives about 0.34,
        // so the sun is on, while black gives 0.
        if (SwitchLayer(material, "SUN_ON", "SUN_OFF", 0.299f * SunColor.R + 0.587f * SunColor.G + 0.114f * SunColor.B))
        {
            material.SetColor(SunColorId, SunColor);
            material.SetFloat(SunOffsetId, SunOffset);
        }
        if (SwitchLayer(material, "MOON_ON", "MOON_OFF", MoonAlpha))
        {
            var direction = Vector3.Transform(Vector3.UnitZ, Rotations.Euler(MoonRotX, MoonRotY, 0f));
            material.SetTexture(MoonTextureId, MoonTex);
            // The fourth component falls as the moon grows: size 0 gives 8, 0.8 gives 2 and 1
            // gives 0.5. Sizes outside 0 to 1 are clamped.
            material.SetVector(MoonDirectionSizeId, new Vector4(direction, 8f - 7.5f * Maths.Clamp01(MoonSize)));
            material.SetFloat(MoonAlphaId, MoonAlpha);
        }
        if (SwitchLayer(material, "SPACE_ON", "SPACE_OFF", SpaceAlpha))
        {
            material.SetTexture(SpaceTextureId, SpaceTex);
            material.SetMatrix(SpaceRotationId, Matrix4.Rotation(Rotations.Euler(SpaceRotX, SpaceRotY, SpaceRotZ)));
            material.SetFloat(SpaceAlphaId, SpaceAlpha);
        }
    }

    /// <summary>
    /// A gradient changed in place is not noticed here; whoever changes it must set the flag.
    /// </summary>
    private Texture2D Bake(Gradient? gradient, ref Texture2D? texture, ref bool isDirty)
    {
        // At least 2, or the division by size - 1 below would be by zero.
        var size = Math.Max((int)TextureSize, 2);
        if (texture == null || texture.Height != size)
        {
            SkyMeshes.Discard(ref texture);
            texture = new Texture2D(1, size, TextureFormat.RGB24) { WrapMode = TextureWrapMode.Clamp, FilterMode = FilterMode.Bilinear, Anisotropy = 1 };
            isDirty = true;
        }
        if (!isDirty)
            return texture;
        // The first texel samples position 0 and the last position 1; with 32 texels, texel 31
        // samples 31 / 31. A null gradient bakes to white.
        for (var i = 0; i < size; i++)
            texture.SetPixel(0, i, gradient.At(i / (size - 1f)));
        texture.Apply();
        isDirty = false;
        return texture;
    }
}
