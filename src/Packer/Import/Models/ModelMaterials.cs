using System.Runtime.InteropServices;
using System.Text.Json;
using SharpGLTF.Schema2;
using GltfImage = SharpGLTF.Schema2.Image;
using GltfMaterial = SharpGLTF.Schema2.Material;
using GltfTexture = SharpGLTF.Schema2.Texture;
using GltfWrap = SharpGLTF.Schema2.TextureWrapMode;
using TextureWrapMode = Engine.TextureWrapMode;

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
    private readonly Dictionary<(GltfImage?, TextureWrapMode, FilterMode, bool), string?> textureLinks = [];

    /// <summary>The materials and textures that were converted.</summary>
    public List<ImportedObject> Objects { get; } = [];

    public string? LinkTo(GltfMaterial? material)
    {
        if (material is null)
            return null;
        if (!string.IsNullOrEmpty(material.Name) && inputs.Resolve($"{material.Name}.mat", file) is { Extension: ".mat" } own)
            return own.AssetName;
        return materialLinks.TryGetValue(material, out var link) ? link : materialLinks[material] = Convert(material);
    }

    private string Convert(GltfMaterial material)
    {
        var name = ModelImporter.NameOf(material, material.LogicalParent.LogicalMaterials, "Material");
        var values = new Dictionary<string, object>();
        var isTransparent = material.Alpha != AlphaMode.OPAQUE && IsTransparent(ImageOf(BaseColorOf(material)?.Texture));
        var texture = AddBaseColor(material, values, isTransparent);
        var content = new Dictionary<string, object> { ["shader"] = ShaderName, ["values"] = values };
        if (material.DoubleSided)
            values["_CullMode"] = CullOff;
        if (material.Alpha == AlphaMode.MASK)
        {
            values["_Cutoff"] = material.AlphaCutoff;
            content["keywords"] = HasTransparentVertices(material) ? ["ENABLE_ALPHA_TEST", "ENABLE_VERTEX_ALPHA"] : new[] { "ENABLE_ALPHA_TEST" };
            content["queue"] = AlphaTestQueue;
        }
        else if (material.Alpha == AlphaMode.BLEND)
        {
            // Some exporters mark opaque materials so too, which mustn't show their far side.
            var isOpaque = !isTransparent && (BaseColorOf(material)?.Color.W ?? 1f) >= 1f && !HasTransparentVertices(material);
            (values["_SrcBlend"], values["_DstBlend"], values["_ZWrite"]) = (BlendSourceAlpha, BlendOneMinusSourceAlpha, isOpaque ? 1 : 0);
            content["keywords"] = isOpaque ? Array.Empty<string>() : ["ENABLE_ALPHA_BLEND", "ENABLE_VERTEX_ALPHA"];
            content["queue"] = TransparentQueue;
        }

        WarnOfLeftOut(material);
        var data = DataText.Parse(JsonSerializer.SerializeToUtf8Bytes(content)).Data;
        Objects.Add(new ImportedObject("material", name, data, texture is null ? [] : [texture]));
        return $"{file.AssetName}#{name}";
    }

    /// <summary>Whether any texel has an alpha below 255, the highest byte of the four.</summary>
    private static bool IsTransparent(GltfImage? image) => image is { Content.IsJpg: false }
        && MemoryMarshal.Cast<byte, uint>(ImageFile.Decode(image.Content.Content.Span)?.Rgba).ContainsAnyInRange(0u, 0xfeffffffu);

    private static bool HasTransparentVertices(GltfMaterial material) => material.LogicalParent.LogicalMeshes.SelectMany(static mesh => mesh.Primitives)
        .Any(part => part.Material == material && part.GetVertexAccessor("COLOR_0")?.AsColorArray().Any(static color => color.W < 1f) == true);

    private static GltfImage? ImageOf(GltfTexture? texture) => texture?.FallbackImage ?? texture?.PrimaryImage;

    private static MaterialChannel? BaseColorOf(GltfMaterial material) => material.FindChannel("BaseColor") ?? material.FindChannel("Diffuse");

    /// <returns>The link to the texture, if there is one.</returns>
    private string? AddBaseColor(GltfMaterial material, Dictionary<string, object> values, bool isTransparent)
    {
        if (material.FindChannel("MetallicRoughness") is { Texture: null } surface)
            values["_Smoothness"] = 1f - surface.GetFactor("RoughnessFactor");
        if (BaseColorOf(material) is not { } channel)
            return null;

        // glTF's factors are linear, while material files are written in sRGB.
        var color = Color.From(channel.Color).ToSrgb();
        values["_MainColor"] = new[] { color.R, color.G, color.B, color.A };
        if (channel.Texture is null)
            return null;
        if (channel.TextureCoordinate != 0)
            inputs.Warn(file, null, "textures are mapped with the first set of texture coordinates only");
        var link = LinkTo(channel.Texture, isTransparent);
        if (link is not null)
            values["_MainTex"] = link;
        if (channel.TextureTransform is { } transform)
        {
            var (scale, offset) = (transform.Scale, transform.Offset);
            values["_MainTex_ST"] = new[] { scale.X, scale.Y, offset.X, 1f - scale.Y - offset.Y };
            if (transform.Rotation != 0f)
                inputs.Warn(file, null, "the rotation of its textures is left out");
        }
        return link;
    }

    private string? LinkTo(GltfTexture texture, bool isTransparent)
    {
        var image = ImageOf(texture);
        var name = string.IsNullOrEmpty(image?.Name) ? $"Texture {texture.LogicalIndex + 1}" : image.Name;
        var (horizontal, vertical) = (texture.Sampler?.WrapS, texture.Sampler?.WrapT);
        var settings = new TextureSettings
        {
            // In the direction in which a texture is clamped, the coordinates mostly don't leave it.
            Wrap = (horizontal == GltfWrap.CLAMP_TO_EDGE ? vertical : horizontal) switch
            {
                GltfWrap.CLAMP_TO_EDGE => TextureWrapMode.Clamp,
                GltfWrap.MIRRORED_REPEAT => TextureWrapMode.Mirror,
                _ => TextureWrapMode.Repeat,
            },
            Filter = texture.Sampler?.MagFilter == TextureInterpolationFilter.NEAREST ? FilterMode.Point : FilterMode.Trilinear,
            Sprite = isTransparent,
        };
        if (horizontal != vertical)
            inputs.Warn(file, null, $"'{name}' gets the same wrap mode, {settings.Wrap}, for both directions");
        var key = (image, settings.Wrap, settings.Filter, settings.Sprite);
        return textureLinks.TryGetValue(key, out var link) ? link : textureLinks[key] = FindFile(image, settings)?.AssetName ?? Convert(image, name, settings);
    }

    /// <summary>The image's own file, if the bundle has just this texture of it. The models of a kit share one, and would load a copy each.</summary>
    private SourceFile? FindFile(GltfImage? image, TextureSettings settings)
    {
        if (image?.Content.SourcePath is not { } path || settings.Filter != FilterMode.Trilinear)
            return null;
        var name = Path.GetRelativePath("/", Path.Join("/", file.Folder, Uri.UnescapeDataString(path)));
        return inputs.Find(name, file) is { } found && found.Name == name && found.Bundle == file.Bundle
            && Importers.For(found) is TextureImporter && AtlasLayout.FindAtlasOf(found, inputs) is null
            && TextureSettingsFile.Read(found, inputs) is { Cube: false, Slices: 0, Linear: false } own && own.Wrap == settings.Wrap
            && !(own.Sprite && ImageFile.IsTurned(image.Content.Content.Span)) ? found : null;
    }

    private string? Convert(GltfImage? image, string name, TextureSettings settings)
    {
        var stem = name;
        for (var number = 2; Objects.Exists(made => made.Kind == "texture" && made.Name.Equals(name, StringComparison.OrdinalIgnoreCase)); number++)
            name = $"{stem} {number}";
        if (image is null || TextureImporter.Pack(name, image.Content.Content.ToArray(), settings) is not var (packed, _, _))
        {
            inputs.Warn(file, null, $"the image of '{name}' can't be read and is left out");
            return null;
        }

        Objects.Add(packed);
        return $"{file.AssetName}#{name}";
    }

    /// <summary>Warns by the name that the author knows, so that copies of a material share a line.</summary>
    private void WarnOfLeftOut(GltfMaterial material)
    {
        var leftOut = material.Channels.Select(NameLeftOut).OfType<string>().ToArray();
        if (leftOut.Length == 0)
            return;
        var (name, remedy) = string.IsNullOrEmpty(material.Name) ? ("Material", "") : (material.Name, $"; a file '{material.Name}.mat' would replace it");
        inputs.Warn(file, null, $"the material '{name}' is imported without {string.Join(", ", leftOut)}{remedy}");
    }

    /// <summary>What of a channel is left out; null if all of it is taken over.</summary>
    private static string? NameLeftOut(MaterialChannel channel) => channel.Key switch
    {
        "BaseColor" or "Diffuse" => null,
        "MetallicRoughness" when channel.Texture is null => channel.GetFactor("MetallicFactor") > 0f ? "Metallic" : null,
        "MetallicRoughness" => channel.Key,
        _ => channel.HasDefaultContent ? null : channel.Key,
    };
}
