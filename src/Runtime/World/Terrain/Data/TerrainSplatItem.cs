using System.Numerics;

namespace SrpEngine.Terrain;

/// <summary>One ground material, such as grass, rock or sand.</summary>
[Saved]
public sealed class TerrainSplatItem
{
    public Texture2D? splatTexture;
    public Texture2D? normalMap;

    /// <summary>Red scales metallic, green is occlusion, blue the height for blending, and alpha scales roughness.</summary>
    public Texture2D? maskMap;
    public float normalScale = 1f;

    /// <summary>A higher splat covers a lower one where they blend.</summary>
    public float height;
    public float metallic;
    public float roughness = 1f;

    /// <summary>Repeats across the whole terrain, and offset.</summary>
    public Vector4 splatUV = new(1f, 1f, 0f, 0f);
}
