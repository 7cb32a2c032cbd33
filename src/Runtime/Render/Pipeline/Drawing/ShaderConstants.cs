/*
 * Publishes shader globals at two points: ambient and shadow colours at MonitorRenderBegin, and
 * the camera's position, screen size and rotation at CamerRender, so each camera drawn overwrites
 * the last one's values. The fog keyword goes through a command buffer instead, and is written at
 * both CamerRender and CamerRenderEnd.
 */
using System.Numerics;

namespace SrpEngine;

/// <summary>The step that sets the ambient-light and camera globals.</summary>
public sealed class ShaderConstants : IExecute
{
    private static readonly int glossyEnvironmentColorId = Shader.Id("_GlossyEnvironmentColor");
    private static readonly int subtractiveShadowColorId = Shader.Id("_SubtractiveShadowColor");
    private static readonly int worldSpaceCameraPosId = Shader.Id("_WorldSpaceCameraPos");
    private static readonly int screenParamsId = Shader.Id("_ScreenParams");
    private static readonly int cameraRotationId = Shader.Id("_CameraRotation");

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.MonitorRenderBegin)
            OnMonitorRender();
        else if (processStep == ProcessStep.CamerRender)
            OnCameraRender(pipelineContext.camera);
        // Models in the UI are as far from their camera as the canvas is, which is no distance in the world.
        if (processStep is ProcessStep.CamerRender or ProcessStep.CamerRenderEnd)
        {
            // False at CamerRenderEnd for every camera, so a UI camera's setting is undone there
            // and doesn't leak into the next camera.
            var isFogOff = processStep == ProcessStep.CamerRender && pipelineContext.isUIcamera;
            RenderPipelineUtil.SetKeyword(pipelineContext, "SceneFogOff", ShaderKeywordStrings.SceneFogOff, isFogOff);
        }
    }

    private static void OnMonitorRender()
    {
        var probe = SceneEnvironment.AmbientProbe;
        var intensity = SceneEnvironment.ReflectionIntensity;
        // Coefficient 0 of each probe row is scaled by the intensity, which w carries unscaled:
        // 0.5 at intensity 2 gives 1, with w = 2.
        Shader.SetGlobalVector(glossyEnvironmentColorId, new Vector4(new Vector3(probe[0, 0], probe[1, 0], probe[2, 0]) * intensity, intensity));
        Shader.SetGlobalColor(subtractiveShadowColorId, SceneEnvironment.SubtractiveShadowColor);
    }

    private static void OnCameraRender(Camera camera)
    {
        var area = camera.PixelRect;
        Shader.SetGlobalVector(worldSpaceCameraPosId, new Vector4(camera.ViewPosition, 0f));
        // For 1920 pixels z is about 1.00052, so z − 1 is one pixel's share of the width.
        Shader.SetGlobalVector(screenParamsId, new Vector4(area.Width, area.Height, 1f + 1f / area.Width, 1f + 1f / area.Height));
        Shader.SetGlobalMatrix(cameraRotationId, Matrix4.Rotation(camera.Transform.Rotation));
    }
}
