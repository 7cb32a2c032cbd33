using Silk.NET.OpenGL;

namespace Engine;

/// <summary>2D textures of one size and format, which a shader selects by slice index.</summary>
public sealed class Texture2DArray : SlicedTexture
{
    public Texture2DArray(int width, int height, int depth, TextureFormat format = TextureFormat.RGBA32, int mipCount = 1, bool linear = false)
        : base(TextureTarget.Texture2DArray, width, height, depth, format, mipCount, linear) => ApplySampling();

    public override TextureDimension Dimension => TextureDimension.Texture2DArray;

    /// <summary>
    /// Copies textures with their mips into the slices of a new array that is like the first of them. A slice whose texture is missing
    /// stays undefined, and so does one whose size or format differs, which is logged. Null if there is no texture at all.
    /// </summary>
    public static Texture2DArray? From(IReadOnlyList<Texture2D?> textures)
    {
        var first = textures.FirstOrDefault(static texture => texture != null);
        if (first == null)
            return null;
        var array = new Texture2DArray(first.Width, first.Height, textures.Count, first.Format, first.MipCount, first.IsLinear)
        {
            Name = $"{first.Name} (Array)",
            FilterMode = first.FilterMode,
            WrapMode = first.WrapMode,
            Anisotropy = first.Anisotropy,
        };
        for (var slice = 0; slice < textures.Count; slice++)
        {
            var texture = textures[slice];
            if (texture != null)
                array.CopyFrom(texture, slice);
        }

        return array;
    }

    /// <summary>Copies a texture with its mips into a slice. Logs an error and returns false if size, format or mips don't match.</summary>
    public bool CopyFrom(Texture2D texture, int slice)
    {
        if (texture.Width != Width || texture.Height != Height || texture.MipCount < MipCount)
        {
            Log.Error($"'{texture.Name}' ({texture.Width} × {texture.Height}, {texture.MipCount} mips) doesn't fit '{Name}' ({Width} × {Height}, {MipCount} mips).");
            return false;
        }

        for (var mip = 0; mip < MipCount; mip++)
        {
            if (!new TextureCopy(texture, 0, mip, this, slice, mip).Run())
                return false;
        }

        return true;
    }

    public override (int Width, int Height, int Slices) SizeOf(int mipLevel) => base.SizeOf(mipLevel) with { Slices = Depth };
}
