using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The base class of all textures. Texel (0, 0) is at the bottom left.</summary>
[ScriptType("Engine.Texture")]
public abstract partial class Texture : EngineObject
{
    private const int ForcedAnisotropy = 8;

    private static int qualityVersion;

    private int appliedQualityVersion;

    ~Texture() => GraphicsDevice.Release(GpuResourceKind.Texture, Handle);

    /// <summary>How many of the largest mip levels are skipped in 2D textures and arrays, including those already loaded.</summary>
    public static int MipmapLimit
    {
        get;
        set
        {
            field = Math.Max(value, 0);
            qualityVersion++;
        }
    }

    /// <summary>Overrides the <see cref="Anisotropy"/> of all textures, including those already loaded.</summary>
    public static AnisotropicFiltering AnisotropicFiltering
    {
        get;
        set
        {
            field = value;
            qualityVersion++;
        }
    } = AnisotropicFiltering.PerTexture;

    [ScriptMember] public int Width { get; private protected set; }

    [ScriptMember] public int Height { get; private protected set; }

    [ScriptMember] public int MipCount { get; private protected set; } = 1;

    public abstract TextureDimension Dimension { get; }

    [ScriptMember]
    public FilterMode FilterMode
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            ApplySampling();
        }
    } = FilterMode.Bilinear;

    [ScriptMember]
    public TextureWrapMode WrapMode
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            ApplySampling();
        }
    } = TextureWrapMode.Repeat;

    /// <summary>The level of anisotropic filtering, from 1 to 16.</summary>
    [ScriptMember]
    public int Anisotropy
    {
        get;
        set
        {
            if (field == value)
                return;
            field = Math.Clamp(value, 1, 16);
            ApplySampling();
        }
    } = 1;

    /// <summary>Added to the sampled mip level; negative is sharper.</summary>
    [ScriptMember, Overridable(nameof(ApplySampling))]
    public partial float MipMapBias { get; set; }

    /// <summary>The OpenGL texture; 0 once it is released.</summary>
    internal uint Handle { get; private protected set; }

    internal SizedInternalFormat StoredFormat { get; private protected set; }

    private int EffectiveAnisotropy => AnisotropicFiltering switch
    {
        // The software rasteriser doesn't limit the filter's footprint: ground seen at a grazing angle takes it minutes a frame.
        _ when GraphicsCapabilities.IsSoftwareRenderer => 1,
        AnisotropicFiltering.Off => 1,
        AnisotropicFiltering.Forced when MipCount > 1 && FilterMode != FilterMode.Point && this is not RenderTexture => Math.Max(Anisotropy, ForcedAnisotropy),
        _ => Anisotropy,
    };

    /// <summary>The number of levels in a full mip chain.</summary>
    public static int FullMipCount(int width, int height) => 1 + BitOperations.Log2((uint)Math.Max(width, height));

    /// <summary>The size of a mip level, with its number of slices: array layers, cube faces or the depth of a volume.</summary>
    public virtual (int Width, int Height, int Slices) SizeOf(int mipLevel) =>
        (Math.Max(Width >> mipLevel, 1), Math.Max(Height >> mipLevel, 1), Dimension == TextureDimension.Cube ? 6 : 1);

    /// <summary>Reads one slice of a mip level from the GPU as it is stored, without sRGB decoding. Slow: it stalls until the GPU is idle.</summary>
    public unsafe Color[] ReadPixels(int mipLevel = 0, int slice = 0)
    {
        var (width, height, slices) = SizeOf(mipLevel);
        if (Handle == 0 || (uint)mipLevel >= (uint)MipCount || (uint)slice >= (uint)slices)
            throw new ArgumentException($"'{Name}' has no slice {slice} in mip level {mipLevel}.");
        GraphicsDevice.WaitForDrawing(this);
        var pixels = new Color[width * height];
        fixed (Color* first = pixels)
        {
            GraphicsDevice.Gl.GetTextureSubImage(Handle, mipLevel, 0, 0, slice, (uint)width, (uint)height, 1,
                PixelFormat.Rgba, PixelType.Float, (uint)(pixels.Length * sizeof(Color)), first);
        }

        return pixels;
    }

    /// <summary>Recomputes all smaller mip levels from the largest one, on the GPU.</summary>
    public void GenerateMips()
    {
        if (MipCount == 1 || Handle == 0)
            return;
        PrepareWriting();
        // OpenGL generates mips from the base level, which the mipmap limit may have raised.
        SetBaseLevel(0);
        GraphicsDevice.Gl.GenerateTextureMipmap(Handle);
        ApplySampling();
    }

    /// <summary>Called before the GPU changes texels.</summary>
    internal virtual void PrepareWriting()
    {
    }

    /// <summary>Applies global settings that have changed since the texture was last sampled.</summary>
    internal void FollowQualitySettings()
    {
        if (appliedQualityVersion != qualityVersion)
            ApplySampling();
    }

    /// <summary>Makes a single-channel texture sample as white with that channel as its alpha.</summary>
    private protected void SwizzleRedToAlpha()
    {
        ReadOnlySpan<int> swizzle = [(int)GLEnum.One, (int)GLEnum.One, (int)GLEnum.One, (int)GLEnum.Red];
        GraphicsDevice.Gl.TextureParameterI(Handle, TextureParameterName.TextureSwizzleRgba, swizzle);
    }

    private protected void ApplySampling()
    {
        if (Handle == 0)
            return;
        var gl = GraphicsDevice.Gl;
        var mips = MipCount > 1;
        var magFilter = (int)(FilterMode == FilterMode.Point ? GLEnum.Nearest : GLEnum.Linear);
        var minFilter = (int)(FilterMode switch
        {
            FilterMode.Point => mips ? GLEnum.NearestMipmapNearest : GLEnum.Nearest,
            FilterMode.Bilinear => mips ? GLEnum.LinearMipmapNearest : GLEnum.Linear,
            _ => mips ? GLEnum.LinearMipmapLinear : GLEnum.Linear,
        });
        var wrap = (int)(WrapMode switch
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
        gl.TextureParameter(Handle, TextureParameterName.TextureMaxAnisotropy, (float)EffectiveAnisotropy);
        gl.TextureParameter(Handle, TextureParameterName.TextureLodBias, MipMapBias);
        var isLimited = this is Texture2D or Texture2DArray;
        SetBaseLevel(isLimited ? Math.Min(MipmapLimit, MipCount - 1) : 0);
        appliedQualityVersion = qualityVersion;
    }

    private void SetBaseLevel(int level) =>
        GraphicsDevice.Gl.TextureParameterI(Handle, TextureParameterName.TextureBaseLevel, in level);

    private protected void ReleaseHandle()
    {
        GraphicsDevice.Release(GpuResourceKind.Texture, Handle);
        Handle = 0;
    }

    protected override void OnRelease()
    {
        ReleaseHandle();
        GC.SuppressFinalize(this);
    }
}
