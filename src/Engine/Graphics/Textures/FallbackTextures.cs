/*
 * Chooses a texture for a sampler that has none, so that a lookup yields a predictable value. Get
 * answers plain 2D samplers with a shared Texture2D colour picked by name, and others from a
 * dictionary that it fills on demand through the two create methods. Creation calls OpenGL, so the
 * first request for a combination needs a usable context.
 */
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The textures that samplers get when nothing suitable is bound.</summary>
internal static class FallbackTextures
{
    private static readonly Dictionary<(TextureDimension, bool), uint> Others = [];

    public static uint Get(TextureDimension dimension, bool isShadow, string name)
    {
        // An unknown name gives white, which leaves a colour unchanged when multiplied by it.
        if (dimension == TextureDimension.Texture2D && !isShadow)
            return (name switch
            {
                "black" => Texture2D.Black,
                "gray" or "grey" => Texture2D.Gray,
                "red" => Texture2D.Red,
                "bump" => Texture2D.FlatNormal,
                _ => Texture2D.White,
            }).Handle;
        // The key holds both values because a comparing sampler needs a depth texture, not a
        // colour one.
        if (!Others.TryGetValue((dimension, isShadow), out var handle))
            Others[(dimension, isShadow)] = handle = isShadow ? CreateUnshadowed() : CreateSingleTexel(dimension);
        return handle;
    }

    private static uint CreateUnshadowed()
    {
        var gl = GraphicsDevice.Gl;
        var handle = GraphicsDevice.CreateTexture(TextureTarget.Texture2D);
        // Storage with exactly one level is complete by itself, so the default mipmapped filter
        // still works.
        gl.TextureStorage2D(handle, 1, SizedInternalFormat.DepthComponent32f, 1, 1);
        var far = 1f;
        var compares = (int)GLEnum.CompareRefToTexture;
        gl.ClearTexImage(handle, 0, PixelFormat.DepthComponent, PixelType.Float, in far);
        // Without the compare mode, a shadow sampler's result would be undefined.
        gl.TextureParameterI(handle, TextureParameterName.TextureCompareMode, in compares);
        return handle;
    }

    private static uint CreateSingleTexel(TextureDimension dimension)
    {
        var gl = GraphicsDevice.Gl;
        var target = dimension switch
        {
            TextureDimension.Texture2DArray => TextureTarget.Texture2DArray,
            TextureDimension.Cube => TextureTarget.TextureCubeMap,
            _ => TextureTarget.Texture3D,
        };
        // Plain 2D never gets here, as Get has answered it, so the default case above means 3D.
        var handle = GraphicsDevice.CreateTexture(target);
        if (dimension == TextureDimension.Cube)
            gl.TextureStorage2D(handle, 1, SizedInternalFormat.Rgba8, 1, 1);
        else
            gl.TextureStorage3D(handle, 1, SizedInternalFormat.Rgba8, 1, 1, 1);
        var texel = dimension == TextureDimension.Cube ? 0xff000000u : uint.MaxValue;
        // Clearing a cube's level fills all six faces at once.
        gl.ClearTexImage(handle, 0, PixelFormat.Rgba, PixelType.UnsignedByte, in texel);
        return handle;
    }
}
