/*
 * Turns the main camera's depth map into a mip chain, level by level, each level made from the one
 * before. TryGenHizMipmap is the entry: it checks settings and support, takes pooled textures that
 * fit the descriptor, then fills them by compute kernels or, without random write, by blits
 * through a second texture. The result goes into the context together with the matrix, position
 * and frame it belongs to. The generator keeps its textures between frames until the descriptor
 * changes, Hi-Z is switched off or ReleaseHizMipmap is called.
 */
using System.Numerics;
using static SrpEngine.Culling.HizSetting;

namespace SrpEngine.Culling;

/// <summary>Reduces the main camera's depth to a Hi-Z pyramid: each texel holds the farthest depth it covers, as hiz.glsl encodes it.</summary>
public sealed class HizGenerator
{
    private const int DepthToLevelZeroPass = 0, ReducePass = 1, CopyBackPass = 2;

    /// <summary>The work group size of the kernels.</summary>
    private static readonly (int X, int Y) minSize = (32, 16);

    private static readonly int hizTextureId = Shader.Id("_HizCameraDepthTexture");
    private static readonly int mainTexParamsId = Shader.Id("_MainTexParams");

    private RenderTexture? hizMipmap;
    private RenderTexture? hizMipmapPingPong;

    public static (int Width, int Height) GetResoultion(HizResolution resolution) => resolution switch
    {
        HizResolution.SIZE_512_256 => (512, 256),
        HizResolution.SIZE_256_128 => (256, 128),
        _ => (1024, 512),
    };

    public bool IsNeedGenerateHiz(PipelineContext context) =>
        context.cullingSetting.hiz.useHiz && SystemInfos.IsSupportComputeShader() && SystemInfos.IsSupportComputeGroupSize(minSize.X, minSize.Y, 1);

    /// <summary>
    /// Asks for a depth map under the same conditions as TryGenHizMipmap builds the pyramid, so
    /// both must change together.
    /// </summary>
    public AttributeFlag GetAttributeFlag(PipelineContext context) =>
        context.isMainCamera && IsNeedGenerateHiz(context) ? AttributeFlag.DepthMap : AttributeFlag.None;

    public RenderTextureDescriptor GetRenderTextureDescriptor(PipelineContext context, (int Width, int Height) size, out bool isUseGpuDriven)
    {
        var setting = context.cullingSetting.hiz;
        isUseGpuDriven = setting.isGPUDriven && GraphicsCapabilities.SupportsRandomWrite(RenderTextureFormat.RHalf);
        // Counts the levels whose height is at least 32: for 1024 x 512 that is 9 - 5 + 1 = 5,
        // ending at 64 x 32. This also keeps the group counts in GenHizMipmapInGPU above zero.
        var fullMipCount = int.Log2(size.Height) - int.Log2(minSize.X) + 1;
        return new RenderTextureDescriptor(size.Width, size.Height, RenderTextureFormat.RHalf)
        {
            MipCount = Math.Clamp(setting.maxMipmapCount, 1, fullMipCount),
            RandomWrite = isUseGpuDriven,
        };
    }

    /// <summary>Builds the pyramid and publishes it in the context, with the matrix of the camera that it came from.</summary>
    public void TryGenHizMipmap(PipelineContext context)
    {
        // Other cameras leave the main camera's pyramid and its matrix untouched.
        if (!context.isMainCamera)
            return;
        if (!IsNeedGenerateHiz(context))
        {
            // Without this the context would go on offering a pyramid that is no longer updated.
            ReleaseHizMipmap(context);
            return;
        }
        var descriptor = GetRenderTextureDescriptor(context, GetResoultion(context.cullingSetting.hiz.hizResolution), out var isUseGpuDriven);
        // A change of resolution, level count or random write shows up in the descriptor. Both
        // textures are then released, so the second one can't keep an outdated layout.
        if (hizMipmap == null || hizMipmap.Descriptor != descriptor)
        {
            ReleaseHizMipmap(context);
            hizMipmap = Take(descriptor, "hizMipmap");
        }
        if (isUseGpuDriven)
        {
            GenHizMipmapInGPU(context, hizMipmap);
        }
        else
        {
            // Only the blit path needs the second texture, so it is taken on first use and then
            // kept.
            hizMipmapPingPong = hizMipmapPingPong.OrNull() ?? Take(descriptor, "hizPingPong");
            GenHizMipmapInCPU(context, hizMipmap, hizMipmapPingPong);
        }
        context.lastHizMipmap = hizMipmap;
        // Matrix, position and frame are stored along with the texture, because a later reader
        // must project with the camera that the depths came from, not with its current one.
        context.lastVpMatrix = CameraUtility.GetGpuVpMatrix(context.camera, renderIntoTexture: false);
        (context.lastHizPosition, context.lastHizFrame) = (context.camera.ViewPosition, Time.FrameCount);
    }

    /// <summary>Returns the textures to the pool. The context forgets the pyramid, since its next user will overwrite it.</summary>
    public void ReleaseHizMipmap(PipelineContext context)
    {
        // Either field can be null here: both are before the first build, and the second one is on
        // the compute path.
        RenderTexture.ReleaseTemporary(hizMipmap);
        RenderTexture.ReleaseTemporary(hizMipmapPingPong);
        context.lastHizMipmap = hizMipmap = hizMipmapPingPong = null;
    }

    private static RenderTexture Take(RenderTextureDescriptor descriptor, string name)
    {
        var texture = RenderTexture.GetTemporary(descriptor);
        texture.Name = name;
        texture.WrapMode = TextureWrapMode.Clamp;
        // Point filtering keeps neighbouring depths from being blended, which would give values
        // that are not the farthest.
        texture.FilterMode = FilterMode.Point;
        texture.Create();
        return texture;
    }

    private static Vector4 SizeParams(Texture pyramid) => new(1f / pyramid.Width, 1f / pyramid.Height, pyramid.Width, pyramid.Height);

    private static void GenHizMipmapInGPU(PipelineContext context, RenderTexture pyramid)
    {
        var shader = context.cullingSetting.hiz.genHizMipmapCS!;
        var commands = CommandBuffer.Get("Hiz-GenMipMap(GPUDriven)");
        var (first, reduce) = (shader.FindKernel("GenHizMipmap0"), shader.FindKernel("GenHizMipmap"));
        commands.SetComputeVector(shader, CullingShaderID.HizMipmapParams, SizeParams(pyramid));
        commands.SetComputeTexture(shader, first, CullingShaderID.DepthMap, DepthMap.GetDepthmapIdentifier(context));
        for (var level = 0; level < pyramid.MipCount; level++)
        {
            // Level 0 is made from the depth map by its own kernel; later levels read the level
            // above them in the same texture.
            var kernel = level == 0 ? first : reduce;
            if (level > 0)
                commands.SetComputeTexture(shader, kernel, CullingShaderID.SourceTex, (Texture)pyramid, level - 1);
            commands.SetComputeTexture(shader, kernel, CullingShaderID.DestTex, (Texture)pyramid, level);
            // One group covers 32 x 16 texels: level 0 of 1024 x 512 takes 32 x 32 groups, level 4
            // with 64 x 32 takes 2 x 2.
            commands.Dispatch(shader, kernel, (pyramid.Width >> level) / minSize.X, (pyramid.Height >> level) / minSize.Y, 1);
        }
        context.Run(commands);
    }

    /// <summary>A texture can't be sampled while it is drawn into, so each level takes a detour through a second one.</summary>
    private static void GenHizMipmapInCPU(PipelineContext context, RenderTexture pyramid, RenderTexture pingPong)
    {
        var material = context.TryGetSharedMaterial(context.cullingSetting.hiz.genHizMipmap!);
        var commands = CommandBuffer.Get("Hiz-GenMipMap");
        commands.SetGlobalTexture(hizTextureId, (Texture)pyramid);
        commands.SetGlobalVector(CullingShaderID.HizMipmapParams, SizeParams(pyramid));
        commands.Blit(DepthMap.GetDepthmapIdentifier(context), pyramid, material, DepthToLevelZeroPass);
        for (var level = 1; level < pyramid.MipCount; level++)
        {
            // The texel size is that of the level being reduced: level 1 of a 1024 x 512 pyramid
            // gets (1/1024, 1/512).
            var sourceTexel = new Vector2(1f / (pyramid.Width >> (level - 1)), 1f / (pyramid.Height >> (level - 1)));
            commands.SetTarget(pingPong, mipLevel: level);
            // The third component names the mip level to read: level - 1 from the pyramid here,
            // then level from the second texture for the copy back.
            commands.SetGlobalVector(mainTexParamsId, new Vector4(sourceTexel, level - 1, 0f));
            commands.Blit((Texture)pyramid, TargetId.Current, material, ReducePass);
            commands.SetTarget(pyramid, mipLevel: level);
            commands.SetGlobalVector(mainTexParamsId, new Vector4(sourceTexel, level, 0f));
            commands.Blit((Texture)pingPong, TargetId.Current, material, CopyBackPass);
        }
        context.Run(commands);
        // The blits have moved the render target to a pyramid level, so it is reverted once the
        // commands have been run.
        RenderTarget.Instance.RevertRenderTarget(context);
    }
}
