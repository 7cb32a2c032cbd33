using System.Numerics;

namespace Engine;

/// <summary>
/// The import settings of an image file. Files name them in lower case. Packed textures have them in this order, so players download all
/// textures again if it changes.
/// </summary>
[Saved]
internal sealed class TextureSettings
{
    private TextureWrapMode? wrap;

    [Saved]
    public FilterMode Filter { get; set; } = FilterMode.Trilinear;

    /// <summary>Unless it is set, sprites are clamped, since filters would draw a line of the opposite edge along theirs; others repeat.</summary>
    [Saved]
    public TextureWrapMode Wrap
    {
        get => wrap ?? (Sprite ? TextureWrapMode.Clamp : TextureWrapMode.Repeat);
        set => wrap = (int)value == -1 ? null : value; // settings files may say -1 for "not set"
    }

    /// <summary>Whether the wrap mode was set.</summary>
    public bool HasWrap => wrap is not null;

    [Saved]
    public int Anisotropy { get; set; } = 1;

    /// <summary>Generates a mip chain.</summary>
    [Saved]
    public bool MipMaps { get; set; } = true;

    /// <summary>The image holds linear data, such as normals, instead of sRGB colours.</summary>
    [Saved]
    public bool Linear { get; set; }

    /// <summary>Scripts can read the texels.</summary>
    [Saved]
    public bool Readable { get; set; }

    /// <summary>The image is an equirectangular panorama and becomes a <see cref="Cubemap"/>.</summary>
    [Saved]
    public bool Cube { get; set; }

    /// <summary>Above 0, the image holds this many slices, stacked from the bottom up, and becomes a <see cref="Texture3D"/>.</summary>
    [Saved]
    public int Slices { get; set; }

    /// <summary>The image is shown as a picture, so it lies as the camera was held.</summary>
    [Saved]
    public bool Sprite { get; set; }

    /// <summary>The nine-slice borders at the left, bottom, right and top, in texels.</summary>
    [Saved]
    public Vector4 Border { get; set; }

    [Saved]
    public Vector2 Pivot { get; set; } = new(0.5f);

    [Saved]
    public float PixelsPerUnit { get; set; } = 100f;
}
