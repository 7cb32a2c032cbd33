using System.Numerics;
using System.Runtime.InteropServices;

namespace SrpEngine.LOD;

// The kernel's buffers and its dispatch.
public sealed partial class SceneLODCullingGPU
{
    private const int GroupSize = 64;

    private GraphicsBuffer? cullingObjectDataBuffer;
    private GraphicsBuffer? visibleObjectDataBuffer;

    /// <summary>The longer side of the viewport that the thresholds in the buffer were computed for, in pixels.</summary>
    private int uploadedViewportSize;

    /// <summary>The rendering layers that cast shadows. Proxies cast them on behalf of sources on any layer.</summary>
    private static int ShadowLayers(PipelineContext context)
    {
        if (!context.shadowSetting.isSupportShadow)
            return 0;
        return context.modulesSetting.sceneSetting.useRendererProxy ? ~0 : (int)context.shadowSetting.renderingLayerMask;
    }

    private void TryUpdateBuffer(PipelineContext context)
    {
        if (isDirty)
            Regather();
        isDirty = false;
        var viewportSize = Math.Max(Cameras.cameraWidth, Cameras.camerHeight);
        if (rendererList.Count == 0 || (cullingObjectDataBuffer != null && viewportSize == uploadedViewportSize))
            return;
        uploadedViewportSize = viewportSize;
        UpdateCullingObjectDataBuffer(context.lodSetting.gpuCullingSetting);
        visibleObjectDataBuffer = visibleObjectDataBuffer.OrNull() ?? new GraphicsBuffer(rendererList.Count, sizeof(int));
    }

    protected override void OnMoved(PipelineContext context, int index) =>
        cullingObjectDataBuffer.OrNull()?.SetData([Describe(index, context.lodSetting.gpuCullingSetting)], index);

    private void UpdateCullingObjectDataBuffer(LodSetting.GpuCullingSetting setting)
    {
        var objects = new CullingObjectDataCS[rendererList.Count];
        for (var i = 0; i < objects.Length; i++)
            objects[i] = Describe(i, setting);
        EngineObject.DestroyNow(cullingObjectDataBuffer);
        cullingObjectDataBuffer = GraphicsBuffer.From<CullingObjectDataCS>(objects);
    }

    private CullingObjectDataCS Describe(int index, LodSetting.GpuCullingSetting setting)
    {
        var info = data.GetMeshInfo(rendererList[index].lodIndex);
        var result = new CullingObjectDataCS
        {
            id = index,
            cullingSize = info.cullScreenSize * setting.cullMulFactor,
            center = boundsList[index].Center,
            extent = boundsList[index].Extents,
            shaderLodScreenSize = ToPixels(setting.shaderMidLodScreenSizeMulFactor * info.cullScreenSize),
            shadowCasterScreenSize = ToPixels(setting.shadowCasterScreenSizeMulFactor * info.cullScreenSize),
            originalMask = rendererList[index].originalLayerMask,
        };
        for (var level = 1; level <= info.lodCount && level < LODCore.MaxLodLevel; level++)
            result.lodScreenSize[level - 1] = ToPixels(info.lods[level].screenSize * setting.screenSizeMulFactor);
        return result;
    }

    private float ToPixels(float screenSize) => MathF.Truncate(screenSize * uploadedViewportSize);

    private void ClearCpBuffers()
    {
        EngineObject.DestroyNow(cullingObjectDataBuffer);
        EngineObject.DestroyNow(visibleObjectDataBuffer);
        cullingObjectDataBuffer = visibleObjectDataBuffer = null;
    }

    private void CullingPass(PipelineContext context)
    {
        var setting = context.lodSetting.gpuCullingSetting;
        var shader = setting.cullingShader!;
        var kernel = shader.FindKernel("CSLodCulling");
        var commands = CommandBuffer.Get("LodCulling(GPUDriven)");
        commands.SetComputeInt(shader, LODCullingShaderID.CullingObjectDataArraySize, rendererList.Count);
        commands.SetComputeVector(shader, LODCullingShaderID.LodParams, new Vector4(setting.minDistance, setting.shaderMidLodDistance, 0f, 0f));
        commands.SetComputeInt(shader, LODCullingShaderID.ShadowLayers, ShadowLayers(context));
        commands.SetComputeFloat(shader, LODCullingShaderID.ShadowDistance, context.shadowSetting.shadowDistance);
        commands.SetComputeBuffer(shader, kernel, LODCullingShaderID.CullingObjectDataArray, cullingObjectDataBuffer);
        commands.SetComputeBuffer(shader, kernel, LODCullingShaderID.VisibleObjectDataList, visibleObjectDataBuffer);

        var isSceneViewDebug = context.isEditModeCamera && Cameras.mainCamera != null;
        GPUCullingUtility.UseFrustumCulling(context, commands, shader, isSceneViewDebug);
        GPUCullingUtility.UseHizCulling(context, commands, shader, kernel, isSceneViewDebug);
        GPUCullingUtility.UseSizeCulling(context, commands, shader, isSceneViewDebug);
        GPUCullingUtility.UseLodCulling(context, commands, shader, isSceneViewDebug);

        commands.Dispatch(shader, kernel, (rendererList.Count + GroupSize - 1) / GroupSize, 1, 1);
        commands.RequestReadback(visibleObjectDataBuffer!, onReadback);
        cullingState = CullingState.InCullingAndWaitReadback;
        context.Run(commands);
    }

    /// <summary>The kernel's input for one renderer. Thresholds are in pixels, except for the culling size.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct CullingObjectDataCS
    {
        public int id;
        public float cullingSize;
        public Vector3 center;
        public Vector3 extent;
        public Vector3 lodScreenSize;
        public float shaderLodScreenSize;
        public float shadowCasterScreenSize;
        public uint originalMask;
    }
}
