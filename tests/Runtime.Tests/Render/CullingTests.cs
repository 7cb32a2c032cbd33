using System.Numerics;
using SrpEngine;

namespace Runtime.Tests.Render;

public sealed class CullingTests : PipelineTest
{
    [Fact]
    public void Screen_size_is_the_fraction_of_the_viewport_that_bounds_cover()
    {
        var view = CameraUtility.GetCpuVpMatrix(Camera);
        var small = CPUCullingUtility.CalcBoundsScreenSizePercent(Vector3.Zero, new Vector3(0.1f), view);
        Assert.InRange(small.Y, 0.03f, 0.04f);
        Assert.Equal(Vector2.One, CPUCullingUtility.CalcBoundsScreenSizePercent(Vector3.Zero, new Vector3(4), view));
        Assert.Equal(0f, CPUCullingUtility.CalcBoundsScreenSizePercent(new Vector3(-100, 0, 0), Vector3.One, view).X);
        // Only its far end lies before the camera: it may be anywhere in the image.
        Assert.True(CPUCullingUtility.SizeTest(new Vector3(0, 0, -5), new Vector3(0.1f, 0.1f, 1), view, 0.5f));
        Assert.False(CPUCullingUtility.SizeTest(new Vector3(0, 0, -20), Vector3.One, view, 0f));
        Assert.Equal(0.3f, CPUCullingUtility.CalucRelativeHeight(Vector3.Zero, 90, new Vector3(0, 0, 10), new Vector3(1, 2, 3)), 1e-5f);
    }

    [Fact]
    public void World_bounds_enclose_a_rotated_box()
    {
        var turned = Matrix4.FromTrs(new Vector3(1, 0, 0), Rotations.Euler(new Vector3(0, 45, 0)), Vector3.One);
        CPUCullingUtility.CalcBoundsWS(Vector3.Zero, new Vector3(1, 1, 0), turned, out var center, out var extents);
        Assert.True(center.IsNear(new Vector3(1, 0, 0)));
        Assert.True(Vector3.Distance(extents, new Vector3(MathF.Sqrt(0.5f), 1, MathF.Sqrt(0.5f))) < 1e-5f, extents.ToString());
    }

    /// <summary>The kernel copies what it is told into a buffer, where it can be read.</summary>
    [Fact]
    public void Kernels_get_the_view_in_world_space()
    {
        const string copy = """
            compute "Test/Copy"
            kernel Copy
                code
                    layout(local_size_x = 1) in;
                    uniform vec4 _FrustumPlanes[6];
                    uniform vec4 _FrusutmBoundsMinPos;
                    uniform vec4 _FrusutmBoundsMaxPos;
                    uniform int _IsUseFrustumCulling;
                    uniform vec4 fromEverywhere;
                    buffer Result { vec4 result[]; };
                    void main()
                    {
                        result[0] = _FrusutmBoundsMinPos;
                        result[1] = _FrusutmBoundsMaxPos;
                        result[2] = _FrustumPlanes[4];
                        result[3] = vec4(float(_IsUseFrustumCulling)) + fromEverywhere;
                    }
                end
            """;
        Camera.Near = 1;
        Camera.Far = 11;
        Camera.Transform.EulerAngles = new Vector3(0, 90, 0);
        Camera.Transform.LocalScale = new Vector3(3);
        var shader = ComputeShader.Create(copy, "copy.compute");
        var buffer = new GraphicsBuffer(4, 16);
        Shader.SetGlobalVector("fromEverywhere", new Vector4(0, 1, 2, 3));
        var context = new PipelineContext(Pipeline);
        Pipeline.GetSetting(context);
        context.SetCamera(Camera);
        var commands = CommandBuffer.Get();
        GPUCullingUtility.UseFrustumCulling(context, commands, shader, isSceneViewDebug: false);
        commands.SetComputeBuffer(shader, shader.FindKernel("Copy"), Shader.Id("Result"), buffer);
        commands.Dispatch(shader, shader.FindKernel("Copy"), 1, 1, 1);
        commands.Execute();
        var result = new Vector4[4];
        buffer.GetData<Vector4>(result);
        Assert.Equal(1f, result[0].X, 1e-4f);
        Assert.Equal(11f, result[1].X, 1e-4f);
        Assert.Equal(-5f - 11f * MathF.Tan(MathF.PI / 6) * Camera.Aspect, result[0].Z, 1e-3f);
        Assert.True(Vector4.Distance(new Vector4(1, 0, 0, -1), result[2]) < 1e-4f, result[2].ToString());
        Assert.Equal(new Vector4(1, 2, 3, 4), result[3]);
    }
}
