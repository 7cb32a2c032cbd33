using Brennik;

namespace SrpEngine;

/// <summary>A renderer's own material and the texture that shows it its mirror image while a camera renders.</summary>
internal sealed class ReflectiveSurface(string textureProperty)
{
    private const int DepthBits = 16;

    private readonly int textureId = Shader.Id(textureProperty);

    public Material? Material { get; private set; }

    public RenderTexture? Texture { get; private set; }

    /// <summary>Whether the material's shader declares the texture.</summary>
    public bool HasTextureProperty => Material != null && Material.HasProperty(textureId);

    /// <summary>Takes the material instance of the renderer beside a component, or logs why there is none.</summary>
    public bool TakeMaterial(Component owner)
    {
        var renderer = owner.GetComponent<Renderer>();
        Material = renderer.OrNull()?.Material;
        if (renderer == null)
            Log.Error($"[WaterReflection] 附着物体不包含Renderer！于物体{owner.Transform.GetHierarchyName()}！");
        else if (Material == null)
            Log.Error($"[WaterReflection] 请提供材质球！于物体{owner.Transform.GetHierarchyName()}！");
        return Material != null;
    }

    public RenderTexture AcquireTexture(RtDimensionSize size, string name)
    {
        // RGB565 has no sRGB form, and five linear bits tint dark colours.
        Texture = RenderTextures.GetTemporary(size, DepthBits, RenderTextures.GetRenderTextureFormat(ColorRtForamt.Default, isNeedAlpha: false));
        Texture.Name = name;
        Material.OrNull()?.SetTexture(textureId, Texture);
        return Texture;
    }

    /// <summary>The material lets go of the texture too, or it would show what the pool's next user draws into it.</summary>
    public void ReleaseTexture()
    {
        RenderTextures.ReleaseTemporary(Texture);
        Texture = null;
        Material.OrNull()?.SetTexture(textureId, null);
    }
}
