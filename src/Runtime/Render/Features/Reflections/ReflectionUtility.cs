using System.Numerics;

namespace SrpEngine.Feature;

/// <summary>The matrices of a camera that is mirrored in a plane, and the switch to them and back.</summary>
public static class ReflectionUtility
{
    private static readonly int depthTextureId = Shader.Id("_CameraDepthTexture");

    public static Matrix4 CaculateReflectMatrix(Vector3 normal, Vector3 positionWS)
    {
        var plane = new Vector4(normal, -Vector3.Dot(normal, positionWS));
        var matrix = Matrix4.Identity;
        for (var row = 0; row < 3; row++)
            matrix.SetRow(row, matrix.Row(row) - 2f * normal[row] * plane);
        return matrix;
    }

    /// <summary>The mirrored view, and a projection whose oblique near plane lies the offset above the mirror.</summary>
    public static void GetMatrixs(Camera camera, Vector3 normal, Vector3 positionWS, float clipPlaneOffset, out Matrix4 worldToCameraMatrix, out Matrix4 projectionMatrix)
    {
        worldToCameraMatrix = camera.WorldToCamera * CaculateReflectMatrix(normal, positionWS);
        var clipPlane = new Vector4(normal, -Vector3.Dot(normal, positionWS) - clipPlaneOffset);
        projectionMatrix = camera.ObliqueProjection(worldToCameraMatrix.Inverse().Transpose() * clipPlane);
    }

    /// <summary>
    /// Has what follows culled and drawn as seen in the mirror, until <see cref="EndMirror"/>. There is no depth texture: shaders that compare
    /// their depth with what is behind find the far plane there.
    /// </summary>
    internal static void BeginMirror(PipelineContext context, string name, Vector3 normal, Vector3 position, float clipPlaneOffset)
    {
        GetMatrixs(context.camera, normal, position, clipPlaneOffset, out var view, out var projection);
        context.camera.CullingMatrix = projection * view;
        var cmd = CommandBuffer.Get(name);
        cmd.SetViewAndProjection(view, projection, context.camera.Projection);
        cmd.SetInvertCulling(true);
        cmd.SetGlobalTexture(depthTextureId, null);
        context.Run(cmd);
    }

    internal static void EndMirror(PipelineContext context)
    {
        context.camera.ResetCullingMatrix();
        var cmd = CommandBuffer.Get();
        cmd.SetViewAndProjection(context.camera.WorldToCamera, context.camera.Projection);
        cmd.SetInvertCulling(false);
        cmd.SetGlobalTexture(depthTextureId, DepthMap.GetDepthmapIdentifier(context));
        context.Run(cmd);
    }
}
