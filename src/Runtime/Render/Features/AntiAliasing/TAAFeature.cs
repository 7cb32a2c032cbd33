using System.Numerics;
using SrpEngine.Taa;

namespace SrpEngine;

/// <summary>Gives the main camera temporal anti-aliasing (TAA) while it is enabled.</summary>
public sealed class TAAFeature : Behaviour
{
    private readonly TAAData TaaData = new();

    private CameraSettingPass? m_cameraSettingPass;
    private TAAPass? m_TAAPass;

    // The camera's unjittered matrices at the last update.
    private Matrix4 previewView;
    private Matrix4 previewProj;

    /// <summary>Advances to the next jitter sample and records the previous frame's matrices.</summary>
    public void UpdateTAAData(Camera? camera, TAAData data, float spread)
    {
        if (camera == null)
            return;
        // The jitter is a fraction of the rendered pixels, which the quality settings may make larger than the camera's.
        var scaledSize = new Vector2(Math.Max(Cameras.mainCameraWidth, 1), Math.Max(Cameras.mainCamerHeight, 1));
        data.sampleOffset = Utils.GenerateRandomOffset() * spread / scaledSize;
        var offset = data.sampleOffset * new Vector2(camera.PixelWidth, camera.PixelHeight);
        data.projOverride = camera.HasParallelRays
            ? Utils.GetJitteredOrthographicProjectionMatrix(camera, offset)
            : Utils.GetJitteredPerspectiveProjectionMatrix(camera, offset);
        (data.porjPreview, data.viewPreview) = (previewProj, previewView);
        (previewProj, previewView) = (camera.Projection, camera.WorldToCamera);
    }

    protected override void OnEnable()
    {
        Name = "TAA";
        m_cameraSettingPass = new CameraSettingPass();
        m_cameraSettingPass.Setup(TaaData, camera => UpdateTAAData(camera, TaaData, spread: 1f));
        Features.Instance.AddFeature(m_cameraSettingPass, CameraTagFlag.MainCamera, PassEvent.AfterRenderingOpaques, isExecuteInEditMode: true);
        m_TAAPass = new TAAPass();
        m_TAAPass.Setup(TaaData);
        Features.Instance.AddFeature(m_TAAPass, CameraTagFlag.MainCamera, PassEvent.BeforeRenderingPostProcessing, isExecuteInEditMode: true);
    }

    protected override void OnDisable()
    {
        Features.Instance.RemoveFeature(m_cameraSettingPass!);
        Features.Instance.RemoveFeature(m_TAAPass!);
        m_cameraSettingPass!.RestoreProjection();
        m_TAAPass!.Dispose();
        (m_cameraSettingPass, m_TAAPass) = (null, null);
    }
}
