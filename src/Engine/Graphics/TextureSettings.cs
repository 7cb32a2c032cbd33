using System.Numerics;

namespace Engine;

/// <summary>How a picture file becomes a texture, and perhaps a sprite. Files name the fields in lower case.</summary>
[Saved]
internal sealed class TextureSettings
{
    public FilterMode Filter = FilterMode.Trilinear;
    public TextureWrapMode Wrap = TextureWrapMode.Repeat;
    public int Anisotropy = 1;

    /// <summary>Smaller copies of the picture, for what is seen from afar.</summary>
    public bool MipMaps = true;

    /// <summary>The picture holds numbers, such as normals, instead of colours.</summary>
    public bool Linear;

    /// <summary>Scripts can read the texels.</summary>
    public bool Readable;

    /// <summary>The picture shows all directions and becomes a <see cref="Cubemap"/>.</summary>
    public bool Cube;

    public bool Sprite;

    /// <summary>What stays unstretched at the left, bottom, right and top of the sprite, in texels.</summary>
    public Vector4 Border;
    public Vector2 Pivot = new(0.5f);
    public float PixelsPerUnit = 100f;
}
