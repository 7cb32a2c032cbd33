using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A 2D texture. Rows run from the bottom up.</summary>
[ScriptType("Engine.Texture2D")]
public sealed class Texture2D : Texture
{
    private const int AllMips = int.MaxValue;

    private byte[]? texels;

    /// <summary>Whether another texture has its texels in the same memory.</summary>
    private bool isShared;

    /// <summary>Makes a texture; its texels are empty until they are set and uploaded with <see cref="Apply"/>.</summary>
    [ScriptMember]
    public Texture2D(int width, int height, TextureFormat format = TextureFormat.RGBA32, bool mipMaps = false, bool linear = false)
        : this(width, height, format, mipMaps ? AllMips : 1, linear)
    {
    }

    /// <summary>Creates a texture with a given number of mip levels, at most a full chain.</summary>
    public Texture2D(int width, int height, TextureFormat format, int mipCount, bool linear)
    {
        Resize(width, height, format, mipCount, linear);
        texels = new byte[(long)width * height * TextureFormats.BytesPerTexel(format)];
        WrapMode = TextureWrapMode.Repeat;
    }

    /// <summary>Creates a texture from a decoded image and uploads it.</summary>
    public Texture2D(ImageData image, bool mipMaps = true, bool linear = false, bool keepReadable = false)
    {
        Resize(image.Width, image.Height, TextureFormat.RGBA32, mipMaps ? AllMips : 1, linear);
        texels = image.Rgba;
        Apply(keepReadable);
        FilterMode = mipMaps ? FilterMode.Trilinear : FilterMode.Bilinear;
    }

    private Texture2D()
    {
    }

    /// <summary>Creates a texture from a mip chain; see <see cref="MipMaps"/>.</summary>
    internal Texture2D(ImageData[] levels, bool linear, bool keepReadable)
    {
        Resize(levels[0].Width, levels[0].Height, TextureFormat.RGBA32, levels.Length, linear);
        for (var i = 0; i < levels.Length; i++)
            Upload(0, 0, levels[i].Width, levels[i].Height, levels[i].Rgba, i);
        texels = keepReadable ? levels[0].Rgba : null;
    }

    /// <summary>Creates a texture that shares the memory of another one, until either is written to.</summary>
    internal Texture2D(Texture2D original)
    {
        (Width, Height, MipCount) = (original.Width, original.Height, original.MipCount);
        (Format, IsLinear, StoredFormat) = (original.Format, original.IsLinear, original.StoredFormat);
        isShared = original.isShared = true;
        Handle = GraphicsDevice.CreateTextureView(TextureTarget.Texture2D, original);
        ApplySampling();
    }

    [ScriptMember] public static Texture2D White { get => SolidColor(ref field, "white", Color32.White); } = null!;

    [ScriptMember] public static Texture2D Black { get => SolidColor(ref field, "black", new Color32(0, 0, 0, 255)); } = null!;

    public static Texture2D Gray { get => SolidColor(ref field, "gray", new Color32(128, 128, 128, 255)); } = null!;

    public static Texture2D Red { get => SolidColor(ref field, "red", new Color32(255, 0, 0, 255)); } = null!;

    /// <summary>The normal map of a flat surface.</summary>
    public static Texture2D FlatNormal { get => SolidColor(ref field, "bump", new Color32(128, 128, 255, 255)); } = null!;

    public override TextureDimension Dimension => TextureDimension.Texture2D;

    [ScriptMember] public TextureFormat Format { get; private set; }

    /// <summary>Whether it is a font's atlas, whose coverage the UI's shaders adapt to the text's colour.</summary>
    internal bool HoldsGlyphs { get; init; }

    /// <summary>The settings of the image that it was loaded from; null once it shows anything else.</summary>
    internal TextureSettings? LoadedWith { get; set; }

    /// <summary>True if the texels hold linear data instead of sRGB colours.</summary>
    public bool IsLinear { get; private set; }

    [ScriptMember] public bool IsReadable => texels is not null;

    [ScriptMember]
    public void SetPixel(int x, int y, Color color) =>
        TexelCodec.Write(Readable(), Format, Index(x, y), color);

    [ScriptMember] public Color GetPixel(int x, int y) => TexelCodec.Read(Readable(), Format, Index(x, y));

    /// <summary>Sets all texels, row by row from the bottom.</summary>
    [ScriptMember]
    public void SetPixels(ReadOnlySpan<Color> colors) => SetPixels(0, 0, Width, Height, colors);

    [ScriptMember]
    public void SetPixels(int x, int y, int width, int height, ReadOnlySpan<Color> colors)
    {
        CheckBlock(x, y, width, height, colors.Length);
        var data = Readable();
        for (var row = 0; row < height; row++)
        {
            for (var column = 0; column < width; column++)
                TexelCodec.Write(data, Format, Index(x + column, y + row), colors[row * width + column]);
        }
    }

    /// <inheritdoc cref="SetPixels(ReadOnlySpan{Color})"/>
    public void SetPixels32(ReadOnlySpan<Color32> colors)
    {
        CheckBlock(0, 0, Width, Height, colors.Length);
        var data = Readable();
        if (Format == TextureFormat.RGBA32)
        {
            MemoryMarshal.AsBytes(colors[..(Width * Height)]).CopyTo(data);
            return;
        }
        for (var i = 0; i < Width * Height; i++)
            TexelCodec.Write(data, Format, i, colors[i].ToColor());
    }

    [ScriptMember]
    public Color[] GetPixels() => GetPixels(0, 0, Width, Height);

    [ScriptMember]
    public Color[] GetPixels(int x, int y, int width, int height)
    {
        var colors = new Color[width * height];
        CheckBlock(x, y, width, height, colors.Length);
        var data = Readable();
        for (var row = 0; row < height; row++)
        {
            for (var column = 0; column < width; column++)
                colors[row * width + column] = TexelCodec.Read(data, Format, Index(x + column, y + row));
        }
        return colors;
    }

    /// <summary>Sets the bytes of all texels as the format stores them.</summary>
    public void SetData<T>(ReadOnlySpan<T> data) where T : unmanaged => MemoryMarshal.AsBytes(data).CopyTo(Readable());

    /// <summary>The texels as an 8-bit RGBA image.</summary>
    public ImageData ToImage()
    {
        if (Format == TextureFormat.RGBA32)
            return new ImageData(Width, Height, Readable().ToArray());
        var rgba = new byte[Width * Height * 4];
        var converted = MemoryMarshal.Cast<byte, Color32>(rgba.AsSpan());
        var data = Readable();
        for (var i = 0; i < converted.Length; i++)
        {
            converted[i] = Format == TextureFormat.RGB24
                ? new Color32(data[i * 3], data[i * 3 + 1], data[i * 3 + 2], 255)
                : Color32.From(TexelCodec.Read(data, Format, i));
        }
        return new ImageData(Width, Height, rgba);
    }

    /// <summary>The bytes of all texels as the format stores them.</summary>
    public ReadOnlySpan<byte> Data => Readable();

    /// <summary>Uploads the texels and regenerates the mip chain.</summary>
    [ScriptMember]
    public void Apply(bool keepReadable = true)
    {
        Upload(0, 0, Width, Height, Readable());
        GenerateMips();
        if (!keepReadable)
            DropCpuCopy();
    }

    /// <summary>Frees the texels in main memory; the texture is no longer readable.</summary>
    public void DropCpuCopy() => texels = null;

    /// <summary>Uploads a block of raw texels straight to the GPU.</summary>
    internal unsafe void Upload(int x, int y, int width, int height, ReadOnlySpan<byte> data, int level = 0)
    {
        var (_, order, type) = TextureFormats.ToGl(Format, IsLinear);
        fixed (byte* first = data)
            GraphicsDevice.Gl.TextureSubImage2D(Handle, level, x, y, (uint)width, (uint)height, order, type, first);
    }

    /// <summary>Replaces content and size with a PNG or JPEG image. Returns false, changing nothing, if it can't be loaded.</summary>
    [ScriptMember]
    public bool LoadImage(ReadOnlySpan<byte> file, bool keepReadable = false)
    {
        if (ImageFile.Decode(file, isPicture: true) is not { } image || !IsValidSize(image.Width, image.Height))
            return false;
        var isOpaque = Format == TextureFormat.RGB24;
        Resize(image.Width, image.Height, isOpaque ? TextureFormat.RGB24 : TextureFormat.RGBA32, MipCount > 1 ? AllMips : 1, IsLinear);
        texels = isOpaque ? WithoutAlpha(image.Rgba) : image.Rgba;
        Apply(keepReadable);
        return true;
    }

    private static byte[] WithoutAlpha(byte[] rgba)
    {
        var rgb = new byte[rgba.Length / 4 * 3];
        for (var texel = 0; texel < rgba.Length / 4; texel++)
            rgba.AsSpan(texel * 4, 3).CopyTo(rgb.AsSpan(texel * 3));
        return rgb;
    }

    /// <summary>A texture without a GPU, for tools that follow references. It has texels only if an image is given.</summary>
    internal static Texture2D Placeholder(string name, ImageData? image = null) =>
        new() { Name = name, Width = image?.Width ?? 0, Height = image?.Height ?? 0, Format = TextureFormat.RGBA32, texels = image?.Rgba };

    internal override void PrepareWriting()
    {
        LoadedWith = null;
        if (!isShared)
            return;
        // The old texture is released, but exists until the end of the frame.
        var shared = Handle;
        Resize(Width, Height, Format, MipCount, IsLinear);
        for (var level = 0; level < MipCount; level++)
        {
            var (width, height, _) = SizeOf(level);
            GraphicsDevice.Gl.CopyImageSubData(
                shared, CopyImageSubDataTarget.Texture2D, level, 0, 0, 0, Handle, CopyImageSubDataTarget.Texture2D, level, 0, 0, 0, (uint)width, (uint)height, 1);
        }
    }

    private void Resize(int width, int height, TextureFormat format, int mipCount, bool linear)
    {
        if (!IsValidSize(width, height))
            throw new ArgumentException($"A texture can't be {width} × {height} texels large.");
        var (stored, _, _) = TextureFormats.ToGl(format, linear);
        ReleaseHandle();
        isShared = false;
        LoadedWith = null;
        Width = width;
        Height = height;
        Format = format;
        IsLinear = linear;
        MipCount = Math.Clamp(mipCount, 1, FullMipCount(width, height));
        StoredFormat = stored;
        var gl = GraphicsDevice.Gl;
        var handle = GraphicsDevice.CreateTexture(TextureTarget.Texture2D);
        gl.TextureStorage2D(handle, (uint)MipCount, stored, (uint)width, (uint)height);
        Handle = handle;
        if (format == TextureFormat.Alpha8)
            SwizzleRedToAlpha();
        ApplySampling();
    }

    /// <summary>Whether the GPU can hold a texture of this size.</summary>
    public static bool IsValidSize(int width, int height) =>
        width >= 1 && height >= 1 && width <= GraphicsDevice.MaxTextureSize && height <= GraphicsDevice.MaxTextureSize;

    private byte[] Readable() => texels ??
        throw new InvalidOperationException($"The texels of '{Name}' were dropped when it was uploaded.");

    private int Index(int x, int y)
    {
        x = WrapMode == TextureWrapMode.Clamp ? Math.Clamp(x, 0, Width - 1) : (x % Width + Width) % Width;
        y = WrapMode == TextureWrapMode.Clamp ? Math.Clamp(y, 0, Height - 1) : (y % Height + Height) % Height;
        return y * Width + x;
    }

    private void CheckBlock(int x, int y, int width, int height, int count)
    {
        if (x < 0 || y < 0 || width < 0 || height < 0 || x + width > Width || y + height > Height || count < width * height)
            throw new ArgumentException($"A block of {width} × {height} texels at ({x}, {y}) with {count} colours doesn't fit '{Name}', which has {Width} × {Height}.");
    }

    private static Texture2D SolidColor(ref Texture2D? texture, string name, Color32 color)
    {
        if (texture != null && texture.Handle != 0)
            return texture;
        texture = new Texture2D(4, 4, linear: name == "bump") { Name = name, HideFlags = HideFlags.DontUnload };
        Span<Color32> texels = stackalloc Color32[16];
        texels.Fill(color);
        texture.SetData<Color32>(texels);
        texture.Apply();
        return texture;
    }
}
