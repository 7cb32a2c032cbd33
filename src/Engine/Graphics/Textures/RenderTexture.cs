using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A texture that can be rendered to, with an optional depth buffer.</summary>
[ScriptType("Engine.RenderTexture", OnDemand = true)]
public sealed class RenderTexture : Texture
{
    private const int LentDepthBits = 24;

    private readonly RenderTextureDescriptor descriptor;
    private RenderTexture? depthBuffer;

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

    public override TextureDimension Dimension => TextureDimension.Texture2D;

    public RenderTextureDescriptor Descriptor => descriptor;

    [ScriptMember] public RenderTextureFormat Format => descriptor.Format;

    /// <summary>The depth precision that was allocated: 0, 16, 24 or 32.</summary>
    [ScriptMember] public int DepthBits => descriptor.StoredDepthBits;

    [ScriptMember] public bool IsCreated => Handle != 0;

    internal bool IsDepthOnly => descriptor.Format is RenderTextureFormat.Depth or RenderTextureFormat.Shadowmap;

    /// <summary>The depth buffer as a texture: this one for depth-only formats, null if there is none.</summary>
    internal RenderTexture? DepthBuffer => IsDepthOnly ? this : depthBuffer;

    /// <summary>The OpenGL texture of the depth buffer, or 0.</summary>
    internal uint DepthHandle => IsDepthOnly ? Handle : ReferenceEquals(depthBuffer, null) ? 0 : depthBuffer.Handle;

    /// <summary>How often something may have written colours to it; 0 while its content is undefined.</summary>
    internal int WriteCount { get; set; }

    /// <summary>Whether draws go here, and not only what kernels write.</summary>
    internal bool IsDrawnTo { get; set; }

    /// <summary>The frame in which a camera last drew here first, the instance id of that camera, and whether it drew over what was there.</summary>
    internal (long Frame, int Camera, bool KeepsImage) FirstDraw { get; set; }

    /// <summary>Whether the depth buffer belongs to the colours, so that another camera can draw among what they show.</summary>
    internal bool HasMatchingDepth { get; set; }

    /// <summary>Whether the colours are premultiplied by alpha, and light that was added goes beyond it.</summary>
    internal bool IsPremultiplied { get; set; }

    internal bool HasStencil => IsDepthOnly
        ? DepthBits >= 24 && descriptor.Format != RenderTextureFormat.Shadowmap
        : !ReferenceEquals(depthBuffer, null) && depthBuffer.HasStencil;

    /// <summary>A texture from the pool, with undefined content.</summary>
    public static RenderTexture GetTemporary(RenderTextureDescriptor descriptor) => RenderTexturePool.Rent(descriptor);

    /// <summary>Takes a texture of this size from the pool.</summary>
    [ScriptMember]
    public static RenderTexture GetTemporary(int width, int height, int depthBits = 0, RenderTextureFormat format = RenderTextureFormat.Default) =>
        GetTemporary(new RenderTextureDescriptor(width, height, format, depthBits));

    /// <summary>Returns a texture to the pool; it stays readable until it is handed out again.</summary>
    [ScriptMember]
    public static void ReleaseTemporary(RenderTexture? texture) => RenderTexturePool.Return(texture);

    /// <summary>The same for the owner of a texture, whose reference becomes null.</summary>
    public static void ReleaseTemporary(ref RenderTexture? texture)
    {
        RenderTexturePool.Return(texture);
        texture = null;
    }

    /// <summary>Reads the pixels back from the GPU. Slow: it stalls until all drawing has finished.</summary>
    public unsafe ImageData Read()
    {
        GraphicsDevice.WaitForDrawing(this);
        var rgba = new byte[Width * Height * 4];
        fixed (byte* first = rgba)
            GraphicsDevice.Gl.GetTextureImage(Handle, 0, PixelFormat.Rgba, PixelType.UnsignedByte, (uint)rgba.Length, first);
        return new ImageData(Width, Height, rgba);
    }

    /// <summary>Frees the GPU memory. The texture stays usable: it samples as the default texture until it is rendered to again.</summary>
    [ScriptMember]
    public void Release()
    {
        ReturnLentDepth();
        DestroyNow(depthBuffer);
        depthBuffer = null;
        ReleaseHandle();
        ForgetContent();
    }

    /// <summary>Called when the content has become undefined: the next camera starts anew.</summary>
    internal void ForgetContent() => (WriteCount, FirstDraw, HasMatchingDepth) = (0, default, false);

    /// <summary>Gives a texture that was made without a depth buffer one from the pool. Cameras can't draw without.</summary>
    internal void LendDepth()
    {
        Create(); // a released texture gets its own again
        if (DepthBuffer == null)
            depthBuffer = RenderTexturePool.Rent(new RenderTextureDescriptor(Width, Height, RenderTextureFormat.Depth, LentDepthBits));
    }

    internal void ReturnLentDepth()
    {
        if (DepthBits > 0 || depthBuffer == null)
            return;
        RenderTexturePool.Return(depthBuffer);
        (depthBuffer, HasMatchingDepth) = (null, false);
    }

    /// <summary>Allocates the GPU memory again after <see cref="Release"/>; binding the texture as a target does so too.</summary>
    public void Create()
    {
        if (IsCreated || IsDestroyed)
            return;
        Handle = GraphicsDevice.CreateTexture(TextureTarget.Texture2D);
        GraphicsDevice.Gl.TextureStorage2D(Handle, (uint)MipCount, StoredFormat, (uint)Width, (uint)Height);
        if (!IsDepthOnly && descriptor.DepthBits > 0)
            depthBuffer = new RenderTexture(new RenderTextureDescriptor(Width, Height, RenderTextureFormat.Depth, descriptor.DepthBits));
        if (descriptor.Format == RenderTextureFormat.Shadowmap)
        {
            var compares = (int)GLEnum.CompareRefToTexture;
            GraphicsDevice.Gl.TextureParameterI(Handle, TextureParameterName.TextureCompareMode, in compares);
        }
        ApplySampling();
    }

    /// <summary>Copies the depth buffer to that of a texture with the same size and depth bits.</summary>
    internal void CopyDepthTo(RenderTexture other)
    {
        GraphicsDevice.WaitForDrawing(this);
        GraphicsDevice.Gl.CopyImageSubData(
            DepthHandle, CopyImageSubDataTarget.Texture2D, 0, 0, 0, 0,
            other.DepthHandle, CopyImageSubDataTarget.Texture2D, 0, 0, 0, 0, (uint)Width, (uint)Height, 1);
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
        // Packed floats save a GPU's bandwidth; without one, unpacking them takes longer than reading more.
        RenderTextureFormat.RGB111110Float => GraphicsDevice.IsLlvmpipe && !descriptor.RandomWrite ? SizedInternalFormat.Rgb16f : (SizedInternalFormat)GLEnum.R11fG11fB10f,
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
