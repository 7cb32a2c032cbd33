using System.Numerics;

namespace Engine;

/// <summary>The import settings of an image file. Files name the fields in lower case.</summary>
[Saved]
internal sealed class TextureSettings
{
    public FilterMode Filter = FilterMode.Trilinear;
    public TextureWrapMode Wrap = TextureWrapMode.Repeat;
    public int Anisotropy = 1;

    /// <summary>Generates a mip chain.</summary>
    public bool MipMaps = true;

    /// <summary>The image holds linear data, such as normals, instead of sRGB colours.</summary>
    public bool Linear;

    /// <summary>Scripts can read the texels.</summary>
    public bool Readable;

    /// <summary>The image is an equirectangular panorama and becomes a <see cref="Cubemap"/>.</summary>
    public bool Cube;

    /// <summary>Above 0, the image holds this many slices, stacked from the bottom up, and becomes a <see cref="Texture3D"/>.</summary>
    public int Slices;

    /// <summary>The image is shown as a picture, so it lies as the camera was held.</summary>
    public bool Sprite;

    /// <summary>The nine-slice borders at the left, bottom, right and top, in texels.</summary>
    public Vector4 Border;
    public Vector2 Pivot = new(0.5f);
    public float PixelsPerUnit = 100f;
}
