/*
 * Holds the sampling settings common to textures and owns the OpenGL handle. Each setter stores
 * its value and calls ApplySampling, which sends all settings to the texture at once, or does
 * nothing while there is no handle. Derived classes create the storage and set the handle, size
 * and mip count. The handle is given back either by OnRelease or, failing that, by the finalizer.
 */
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The base class of all textures. Texel (0, 0) is at the bottom left.</summary>
[ScriptType("Engine.Texture")]
public abstract class Texture : EngineObject
{
    private FilterMode filterMode = FilterMode.Bilinear;
    private TextureWrapMode wrapMode = TextureWrapMode.Repeat;
    private int anisotropy = 1;
    private float mipMapBias;

    /// <summary>
    /// Covers textures that were dropped without an explicit release.
    /// </summary>
    ~Texture() => GraphicsDevice.Release(GpuResourceKind.Texture, Handle);

    /// <summary>How many of the largest mip levels of 2D textures are skipped.</summary>
    public static int MipmapLimit { get; set; }

    [ScriptMember] public int Width { get; private protected set; }

    [ScriptMember] public int Height { get; private protected set; }

    /// <summary>
    /// ApplySampling reads this to choose the filter and base level, so it has to be set before
    /// sampling is applied.
    /// </summary>
    public int MipCount { get; private protected set; } = 1;

    public abstract TextureDimension Dimension { get; }

    public FilterMode FilterMode
    {
        get => filterMode;
        set
        {
            filterMode = value;
            ApplySampling();
        }
    }

    public TextureWrapMode WrapMode
    {
        get => wrapMode;
        set
        {
            wrapMode = value;
            ApplySampling();
        }
    }

    /// <summary>The level of anisotropic filtering, from 1 to 16.</summary>
    public int Anisotropy
    {
        get => anisotropy;
        set
        {
            anisotropy = Math.Clamp(value, 1, 16);
            ApplySampling();
        }
    }

    /// <summary>Added to the sampled mip level; negative is sharper.</summary>
    public float MipMapBias
    {
        get => mipMapBias;
        set
        {
            mipMapBias = value;
            ApplySampling();
        }
    }

    /// <summary>The OpenGL texture; 0 once it is released.</summary>
    internal uint Handle { get; private protected set; }

    /// <summary>
    /// Settings made before the handle exists are only stored; they reach OpenGL at the next call
    /// made with a handle.
    /// </summary>
    private protected void ApplySampling()
    {
        if (Handle == 0)
            return;
        var gl = GraphicsDevice.Gl;
        var mips = MipCount > 1;
        var magFilter = (int)(filterMode == FilterMode.Point ? GLEnum.Nearest : GLEnum.Linear);
        // Only minification can use mips. With a single level the plain filters are chosen, so
        // Trilinear then acts like Bilinear.
        var minFilter = (int)(filterMode switch
        {
            FilterMode.Point => mips ? GLEnum.NearestMipmapNearest : GLEnum.Nearest,
            FilterMode.Bilinear => mips ? GLEnum.LinearMipmapNearest : GLEnum.Linear,
            _ => mips ? GLEnum.LinearMipmapLinear : GLEnum.Linear,
        });
        var wrap = (int)(wrapMode switch
        {
            TextureWrapMode.Clamp => GLEnum.ClampToEdge,
            TextureWrapMode.Mirror => GLEnum.MirroredRepeat,
            _ => GLEnum.Repeat,
        });
        gl.TextureParameterI(Handle, TextureParameterName.TextureMagFilter, in magFilter);
        gl.TextureParameterI(Handle, TextureParameterName.TextureMinFilter, in minFilter);
        gl.TextureParameterI(Handle, TextureParameterName.TextureWrapS, in wrap);
        gl.TextureParameterI(Handle, TextureParameterName.TextureWrapT, in wrap);
        gl.TextureParameterI(Handle, TextureParameterName.TextureWrapR, in wrap);
        gl.TextureParameter(Handle, TextureParameterName.TextureMaxAnisotropy, (float)anisotropy);
        gl.TextureParameter(Handle, TextureParameterName.TextureLodBias, mipMapBias);
        // The limit is capped at the last level: a limit of 2 skips two of 5 levels, but none of a
        // texture with just one. Render textures and other shapes start at level 0. A changed
        // limit reaches an existing texture only when its sampling is applied again.
        SetBaseLevel(Dimension == TextureDimension.Texture2D && this is not RenderTexture ? Math.Min(MipmapLimit, MipCount - 1) : 0);
    }

    /// <summary>
    /// There is no check of the handle here, so callers need a live texture.
    /// </summary>
    private protected void SetBaseLevel(int level) =>
        GraphicsDevice.Gl.TextureParameterI(Handle, TextureParameterName.TextureBaseLevel, in level);

    private protected void ReleaseHandle()
    {
        GraphicsDevice.Release(GpuResourceKind.Texture, Handle);
        // Zero turns later setter calls into plain stores, instead of changing a texture that has
        // been given up.
        Handle = 0;
    }

    protected override void OnRelease()
    {
        ReleaseHandle();
        // The handle is already released, so the finalizer has nothing left to do.
        GC.SuppressFinalize(this);
    }
}
