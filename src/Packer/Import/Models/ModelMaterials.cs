using System.Text.Json;
using SharpGLTF.Schema2;
using GltfMaterial = SharpGLTF.Schema2.Material;
using GltfTexture = SharpGLTF.Schema2.Texture;
using GltfWrap = SharpGLTF.Schema2.TextureWrapMode;

namespace Packer;

/// <summary>Finds the game's file for each material of a model, or converts its base colour, texture and alpha mode.</summary>
internal sealed class ModelMaterials(SourceFile file, BundleInputs inputs)
{
    private const string ShaderName = "Brennik/Lit";
    private const int AlphaTestQueue = 2450;
    private const int TransparentQueue = 3000;

    // The numbers by which materials choose their render state.
    private const int BlendSourceAlpha = 5;
    private const int BlendOneMinusSourceAlpha = 10;
    private const int CullOff = 0;

    private readonly Dictionary<GltfMaterial, string> materialLinks = [];
    private readonly Dictionary<GltfTexture, string?> textureLinks = [];

    /// <summary>The materials and textures that were converted.</summary>
    public List<ImportedObject> Objects { get; } = [];

    public string? LinkTo(GltfMaterial? material)
    {
        if (material is null)
            return null;
        if (!string.IsNullOrEmpty(material.Name) && inputs.Resolve($"{material.Name}.mat", file) is { } own)
            return own.AssetName;
        return materialLinks.TryGetValue(material, out var link) ? link : materialLinks[material] = Convert(material);
    }

    private string Convert(GltfMaterial material)
    {
        var name = ModelImporter.NameOf(material, material.LogicalParent.LogicalMaterials, "Material");
        var values = new Dictionary<string, object>();
        var texture = AddBaseColor(material, values);
        var content = new Dictionary<string, object> { ["shader"] = ShaderName, ["values"] = values };
        if (material.DoubleSided)
            values["_CullMode"] = CullOff;
        if (material.Alpha == AlphaMode.MASK)
        {
            values["_Cutoff"] = material.AlphaCutoff;
            content["keywords"] = new[] { "ENABLE_ALPHA_TEST" };
            content["queue"] = AlphaTestQueue;
        }
        else if (material.Alpha == AlphaMode.BLEND)
        {
            (values["_SrcBlend"], values["_DstBlend"], values["_ZWrite"]) = (BlendSourceAlpha, BlendOneMinusSourceAlpha, 0);
            content["queue"] = TransparentQueue;
        }

        WarnOfLeftOut(material, name);
        var data = DataText.Parse(JsonSerializer.SerializeToUtf8Bytes(content)).Data;
        Objects.Add(new ImportedObject("material", name, data, texture is null ? [] : [texture]));
        return $"{file.AssetName}#{name}";
    }

    /// <returns>The link to the texture, if there is one.</returns>
    private string? AddBaseColor(GltfMaterial material, Dictionary<string, object> values)
    {
        if (material.FindChannel("MetallicRoughness") is { Texture: null } surface)
            values["_Smoothness"] = 1f - surface.GetFactor("RoughnessFactor");
        if ((material.FindChannel("BaseColor") ?? material.FindChannel("Diffuse")) is not { } channel)
            return null;

        // glTF's factors are linear, while material files are written in sRGB.
        var color = Color.From(channel.Color).ToSrgb();
        values["_MainColor"] = new[] { color.R, color.G, color.B, color.A };
        if (channel.Texture is null)
            return null;
        if (channel.TextureCoordinate != 0)
            inputs.Warn(file, null, "textures are mapped with the first set of texture coordinates only");
        if (!textureLinks.TryGetValue(channel.Texture, out var link))
            textureLinks[channel.Texture] = link = Convert(channel.Texture);
        if (link is not null)
            values["_MainTex"] = link;
        if (channel.TextureTransform is { } transform)
        {
            var (scale, offset) = (transform.Scale, transform.Offset);
            values["_MainTex_ST"] = new[] { scale.X, scale.Y, offset.X, 1f - scale.Y - offset.Y };
            if (transform.Rotation != 0f)
                inputs.Warn(file, null, "its textures are not rotated");
        }
        return link;
    }

    private string? Convert(GltfTexture texture)
    {
        var name = $"Texture {texture.LogicalIndex + 1}";
        var settings = new TextureSettings
        {
            Wrap = texture.Sampler?.WrapS switch
            {
                GltfWrap.CLAMP_TO_EDGE => Engine.TextureWrapMode.Clamp,
                GltfWrap.MIRRORED_REPEAT => Engine.TextureWrapMode.Mirror,
                _ => Engine.TextureWrapMode.Repeat,
            },
            Filter = texture.Sampler?.MagFilter == TextureInterpolationFilter.NEAREST ? FilterMode.Point : FilterMode.Trilinear,
        };
        if (texture.Sampler is { } sampler && sampler.WrapS != sampler.WrapT)
            inputs.Warn(file, null, $"'{name}' repeats downwards as it does sideways, {settings.Wrap}");
        var stored = (texture.FallbackImage ?? texture.PrimaryImage)?.Content;
        // The models of a kit share one image file: each would load a copy of its own.
        if (stored?.SourcePath is { } path && settings is { Wrap: Engine.TextureWrapMode.Repeat, Filter: FilterMode.Trilinear }
            && inputs.Find(Path.GetFullPath(Path.Join("/", file.Folder, Uri.UnescapeDataString(path)))[1..], file) is { } shared
            && shared.Bundle == file.Bundle && Importers.For(shared) is TextureImporter && AtlasLayout.FindAtlasOf(shared, inputs) is null)
            return shared.AssetName;

        if (stored is not { } content || ImageFile.Decode(content.Content.Span) is not { } image)
        {
            inputs.Warn(file, null, $"the image of '{name}' can't be read and is left out");
            return null;
        }

        Objects.Add(TextureImporter.Pack(name, image, content.IsJpg ? content.Content.ToArray() : null, settings));
        return $"{file.AssetName}#{name}";
    }

    private void WarnOfLeftOut(GltfMaterial material, string name)
    {
        var leftOut = material.Channels.Where(IsLeftOut).Select(static channel => channel.Key).ToArray();
        var hint = string.IsNullOrEmpty(material.Name) ? "" : $"; a file '{material.Name}.mat' would replace it";
        if (leftOut.Length > 0)
            inputs.Warn(file, null, $"the material '{name}' is imported without {string.Join(", ", leftOut)}{hint}");
    }

    private static bool IsLeftOut(MaterialChannel channel) => channel.Key switch
    {
        "BaseColor" or "Diffuse" => false,
        "MetallicRoughness" => channel.Texture is not null || channel.GetFactor("MetallicFactor") > 0f,
        _ => !channel.HasDefaultContent,
    };
}
