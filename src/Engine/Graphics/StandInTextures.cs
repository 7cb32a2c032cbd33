/*
 * Supplies a texture handle for a sampler by its kind, by whether it compares depth and, for flat
 * colour samplers, by name. Flat colours come from the shared textures of Texture2D; the rest are
 * created by Lit or One on first request and kept in a dictionary, so later requests get the same
 * handle.
 */
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>What shaders read where no texture was set: single colours, and one texel of every other kind.</summary>
internal static class StandInTextures
{
    private static readonly Dictionary<(TextureKind, bool), uint> Others = [];

    public static uint Get(TextureKind kind, bool isShadow, string name)
    {
        if (kind == TextureKind.Flat && !isShadow)
            return (name switch
            {
                "black" => Texture2D.Black,
                "gray" or "grey" => Texture2D.Gray,
                "red" => Texture2D.Red,
                "bump" => Texture2D.FlatNormal,
                _ => Texture2D.White,
            }).Handle;
        // The name plays no part here, so all cube samplers without depth comparison share one
        // texture.
        if (!Others.TryGetValue((kind, isShadow), out var handle))
            Others[(kind, isShadow)] = handle = isShadow ? Lit() : One(kind);
        return handle;
    }

    /// <summary>
    /// Depth 1 is the farthest value. With OpenGL's default less-or-equal comparison, a reference
    /// of 0.7 passes, so the lookup reports no shadow.
    /// </summary>
    private static uint Lit()
    {
        var gl = GraphicsDevice.Gl;
        gl.CreateTextures(TextureTarget.Texture2D, 1, out uint handle);
        gl.TextureStorage2D(handle, 1, SizedInternalFormat.DepthComponent32f, 1, 1);
        var far = 1f;
        var compares = (int)GLEnum.CompareRefToTexture;
        gl.ClearTexImage(handle, 0, PixelFormat.DepthComponent, PixelType.Float, in far);
        gl.TextureParameterI(handle, TextureParameterName.TextureCompareMode, in compares);
        return handle;
    }

    private static uint One(TextureKind kind)
    {
        var gl = GraphicsDevice.Gl;
        var target = kind switch
        {
            TextureKind.Array => TextureTarget.Texture2DArray,
            TextureKind.Cube => TextureTarget.TextureCubeMap,
            _ => TextureTarget.Texture3D,
        };
        gl.CreateTextures(target, 1, out uint handle);
        if (kind == TextureKind.Cube)
            gl.TextureStorage2D(handle, 1, SizedInternalFormat.Rgba8, 1, 1);
        else
            gl.TextureStorage3D(handle, 1, SizedInternalFormat.Rgba8, 1, 1, 1);
        // In little-endian byte order this is red, green and blue 0 with alpha 255: cubes read
        // opaque black, arrays and volumes opaque white.
        var texel = kind == TextureKind.Cube ? 0xff000000u : uint.MaxValue;
        gl.ClearTexImage(handle, 0, PixelFormat.Rgba, PixelType.UnsignedByte, in texel);
        return handle;
    }
}
