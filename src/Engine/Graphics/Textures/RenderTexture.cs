using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A texture that can be rendered to, with an optional depth buffer.</summary>
[ScriptType("Engine.RenderTexture", OnDemand = true)]
public sealed class RenderTexture : Texture
{
    private readonly RenderTextureDescriptor descriptor;

    public RenderTexture(RenderTextureDescriptor descriptor)
    {
        this.descriptor = descriptor with { Width = Math.Max(descriptor.Width, 1), Height = Math.Max(descriptor.Height, 1) };
        Width = this.descriptor.Width;
        Height = this.descriptor.Height;
        MipCount = Math.Clamp(this.descriptor.MipCount, 1, FullMipCount(Width, Height));
        StoredFormat = IsDepthOnly ? DepthFormat() : ColorFormat();
        WrapMode = TextureWrapMode.Clamp;
        Create();
    }

    ~RenderTexture() => GraphicsDevice.Release(GpuResourceKind.Texture, DepthHandle == Handle ? 0 : DepthHandle);

    public override TextureDimension Dimension => TextureDimension.Texture2D;

    public RenderTextureDescriptor Descriptor => descriptor;

    [ScriptMember] public RenderTextureFormat Format => descriptor.Format;

    /// <summary>The depth precision that was allocated: 0, 16, 24 or 32.</summary>
    [ScriptMember] public int DepthBits => descriptor.StoredDepthBits;

    [ScriptMember] public bool IsCreated => Handle != 0;

    internal bool IsDepthOnly => descriptor.Format is RenderTextureFormat.Depth or RenderTextureFormat.Shadowmap;

    /// <summary>The depth texture: the main texture for depth-only formats, 0 without a depth buffer.</summary>
    internal uint DepthHandle { get; private set; }

    /// <summary>How often it has been bound as a colour target.</summary>
    internal int BindCount { get; set; }

    internal bool HasStencil => DepthBits >= 24 && descriptor.Format != RenderTextureFormat.Shadowmap;

    /// <summary>A texture from the pool, with undefined content.</summary>
    public static RenderTexture GetTemporary(RenderTextureDescriptor descriptor) => RenderTexturePool.Rent(descriptor);

    /// <summary>Takes a texture of this size from the pool.</summary>
    [ScriptMember]
    public static RenderTexture GetTemporary(int width, int height, int depthBits = 0, RenderTextureFormat format = RenderTextureFormat.Default) =>
        GetTemporary(new RenderTextureDescriptor(width, height, format, depthBits));

    /// <summary>Returns a texture to the pool; it stays readable until it is handed out again.</summary>
    [ScriptMember]
    public static void ReleaseTemporary(RenderTexture? texture) => RenderTexturePool.Return(texture);

    /// <summary>Reads the pixels back from the GPU. Slow: it stalls until all drawing has finished.</summary>
    public unsafe ImageData Read()
    {
        var rgba = new byte[Width * Height * 4];
        fixed (byte* first = rgba)
            GraphicsDevice.Gl.GetTextureImage(Handle, 0, PixelFormat.Rgba, PixelType.UnsignedByte, (uint)rgba.Length, first);
        return new ImageData(Width, Height, rgba);
    }

    /// <summary>Frees the GPU memory. The texture stays usable: it samples as the default texture until it is rendered to again.</summary>
    [ScriptMember]
    public void Release()
    {
        if (DepthHandle != Handle)
            GraphicsDevice.Release(GpuResourceKind.Texture, DepthHandle);
        DepthHandle = 0;
        ReleaseHandle();
    }

    /// <summary>Tells the driver that the content is no longer needed; it is undefined afterwards.</summary>
    public void DiscardContents()
    {
        if (IsCreated)
            GraphicsDevice.Gl.InvalidateTexImage(Handle, 0);
    }

    /// <summary>Allocates the GPU memory again after <see cref="Release"/>; binding the texture as a target does so too.</summary>
    public void Create()
    {
        if (IsCreated || IsDestroyed)
            return;
        if (IsDepthOnly)
        {
            Handle = NewTexture(DepthFormat(), MipCount);
            DepthHandle = Handle;
        }
        else
        {
            Handle = NewTexture(ColorFormat(), MipCount);
            if (descriptor.DepthBits > 0)
                DepthHandle = NewTexture(DepthFormat(), 1);
        }
        if (descriptor.Format == RenderTextureFormat.Shadowmap)
        {
            var compares = (int)GLEnum.CompareRefToTexture;
            GraphicsDevice.Gl.TextureParameterI(Handle, TextureParameterName.TextureCompareMode, in compares);
        }
        ApplySampling();
    }

    /// <summary>Copies the depth buffer to that of a texture with the same size and depth bits.</summary>
    internal void CopyDepthTo(RenderTexture other) => GraphicsDevice.Gl.CopyImageSubData(
        DepthHandle, CopyImageSubDataTarget.Texture2D, 0, 0, 0, 0,
        other.DepthHandle, CopyImageSubDataTarget.Texture2D, 0, 0, 0, 0, (uint)Width, (uint)Height, 1);

    private uint NewTexture(SizedInternalFormat format, int mips)
    {
        var handle = GraphicsDevice.CreateTexture(TextureTarget.Texture2D);
        GraphicsDevice.Gl.TextureStorage2D(handle, (uint)mips, format, (uint)Width, (uint)Height);
        return handle;
    }

    private SizedInternalFormat ColorFormat() => descriptor.Format switch
    {
        RenderTextureFormat.ARGBHalf or RenderTextureFormat.DefaultHDR => SizedInternalFormat.Rgba16f,
        RenderTextureFormat.RGB565 => (SizedInternalFormat)GLEnum.Rgb565,
        RenderTextureFormat.RFloat => SizedInternalFormat.R32f,
        RenderTextureFormat.RHalf => SizedInternalFormat.R16f,
        RenderTextureFormat.R8 => SizedInternalFormat.R8,
        RenderTextureFormat.R16 => SizedInternalFormat.R16,
        RenderTextureFormat.ARGBFloat => SizedInternalFormat.Rgba32f,
        RenderTextureFormat.RGFloat => SizedInternalFormat.RG32f,
        RenderTextureFormat.RGHalf => SizedInternalFormat.RG16f,
        RenderTextureFormat.RGB111110Float => (SizedInternalFormat)GLEnum.R11fG11fB10f,
        // Compute shaders can't write to sRGB textures.
        _ => descriptor.Linear || descriptor.RandomWrite ? SizedInternalFormat.Rgba8 : SizedInternalFormat.Srgb8Alpha8,
    };

    private SizedInternalFormat DepthFormat() => DepthBits switch
    {
        16 => SizedInternalFormat.DepthComponent16,
        24 => SizedInternalFormat.Depth24Stencil8,
        _ => HasStencil ? SizedInternalFormat.Depth32fStencil8 : SizedInternalFormat.DepthComponent32f,
    };

    protected override void OnRelease()
    {
        Release();
        base.OnRelease();
    }
}
