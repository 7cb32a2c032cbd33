using System.Numerics;
using SrpEngine;
using SrpEngine.Culling;

namespace Runtime.Tests.Render.Visibility;

public sealed class HizTests : VisibilityTest, IExecute
{
    private const string Kernel = """
        compute "Test/Boxes"
        kernel Cull
            code
                #include "culling.glsl"
                layout(local_size_x = 1) in;
                buffer Boxes { vec4 boxes[]; };
                void main()
                {
                    uint i = gl_GlobalInvocationID.x;
                    boxes[i].w = isBoxVisible(boxes[i].xyz, vec3(boxes[i].w)) ? 1.0 : 0.0;
                }
            end
        """;

    private PipelineContext context = null!;

    public HizTests()
    {
        Hiz.useHiz = true;
        Executers.Instance.AddExecuter(this);
        // A wall 50 m away, from x = -20 to 20, with a slit of about one pixel at x = 10.
        Box(new Vector3(-5.03f, 0, 45.5f), new Vector3(29.94f, 40, 1), Lit(Color.White));
        Box(new Vector3(15.15f, 0, 45.05f), new Vector3(9.7f, 40, 0.1f), Lit(Color.White));
        TestDisplay.Resize(701, 397);
    }

    private HizSetting Hiz => Pipeline.cullingSetting.hiz;

    void IExecute.Execute(ProcessStep processStep, PipelineContext pipelineContext) => context = pipelineContext;

    [Theory]
    [InlineData(true, HizSetting.HizResolution.SIZE_512_256, DepthMapOption.Auto, GPUDrivenFlag.None)]
    [InlineData(false, HizSetting.HizResolution.SIZE_256_128, DepthMapOption.Auto, GPUDrivenFlag.None)]
    [InlineData(true, HizSetting.HizResolution.SIZE_1024_512, DepthMapOption.PerDraw, GPUDrivenFlag.GenDepthMap)]
    [InlineData(false, HizSetting.HizResolution.SIZE_512_256, DepthMapOption.DelayBlit, GPUDrivenFlag.GenDepthMap)]
    public void Only_boxes_wholly_behind_last_frames_depth_are_occluded(bool useCompute, HizSetting.HizResolution size, DepthMapOption depth, GPUDrivenFlag flags)
    {
        (Hiz.isGPUDriven, Hiz.hizResolution, Pipeline.depthmap, Pipeline.gpuDrivenFlag) = (useCompute, size, depth, flags);
        Assert.InRange(Draw(0.5f, 0.5f).R, 200, 255);

        Assert.Equal([false, false, false], AreVisible(new(0, 0, 47, 0.5f), new(-5, 0, 70, 10), new(0, 0, -20, 1)));
        Assert.All(AreVisible(
            new(0, 0, 45.49f, 0.5f),    // a centimetre in front of the wall
            new(20.3f, 0, 95, 4),       // behind the slit
            new(-40, 0, 95, 2),         // behind the wall's edge
            new(0, 0, -5, 1)),          // around the camera
            Assert.True);
    }

    [Fact]
    public void The_pyramid_is_kept_until_its_settings_change_and_withdrawn_when_it_is_switched_off()
    {
        RunFrames(1);
        var first = context.lastHizMipmap!;
        Assert.Equal((512, 256, 4), (first.Width, first.Height, first.MipCount));
        RunFrames(2);
        Assert.Same(first, context.lastHizMipmap);

        (Hiz.hizResolution, Hiz.maxMipmapCount) = (HizSetting.HizResolution.SIZE_1024_512, 2);
        RunFrames(1);
        Assert.Equal((1024, 2), (context.lastHizMipmap!.Width, context.lastHizMipmap.MipCount));

        Hiz.useHiz = false;
        RunFrames(1);
        Assert.Null(context.lastHizMipmap);
        Assert.Equal([true], AreVisible(new Vector4(0, 0, 47, 0.5f)));
    }

    [Fact]
    public void Small_boxes_are_culled_beyond_the_near_distance()
    {
        var size = Pipeline.cullingSetting.sizeCulling;
        (size.useSize, size.cullingNear, size.screenSizeCulling) = (true, 10, 0.05f);
        RunFrames(1);
        Assert.Equal([true, false, true], AreVisible(new(0, 0, 0, 0.01f), new(0, 0, 15, 0.5f), new(0, 0, 15, 0.6f)));
    }

    /// <param name="cubes">The centre and the half size of each.</param>
    private bool[] AreVisible(params Vector4[] cubes)
    {
        var shader = ComputeShader.Create(Kernel, "boxes.compute");
        var buffer = GraphicsBuffer.From<Vector4>(cubes);
        var commands = CommandBuffer.Get();
        GPUCullingUtility.UseFrustumCulling(context, commands, shader, false);
        GPUCullingUtility.UseHizCulling(context, commands, shader, 0, false);
        GPUCullingUtility.UseSizeCulling(context, commands, shader, false);
        commands.SetComputeBuffer(shader, 0, Shader.Id("Boxes"), buffer);
        commands.Dispatch(shader, 0, cubes.Length, 1, 1);
        commands.Execute();
        CommandBuffer.Release(commands);
        buffer.GetData<Vector4>(cubes);
        return [.. cubes.Select(static cube => cube.W == 1f)];
    }
}
