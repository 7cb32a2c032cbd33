using System.Numerics;
using SrpEngine;

namespace Runtime.Tests.Render;

public sealed class DepthMapTests : PipelineTest
{
    /// <summary>Shows the depth map over all of the image: white is far.</summary>
    private const string ShowDepth = """
        shader "Test/ShowDepth"
        queue transparent
        common
        #include "scene.glsl"
        end
        pass DefaultUnlit
            cull off
            depthtest off
            depthwrite off
            vertex
                void main() { objectId = objectIndex; gl_Position = vec4(position.xy * 4.0, 0.0, 1.0); }
            end
            fragment
                uniform sampler2D _CameraDepthTexture;
                layout(location = 0) out vec4 target;
                void main() { target = vec4(vec3(texelFetch(_CameraDepthTexture, ivec2(gl_FragCoord.xy), 0).r > 0.9999 ? 1.0 : 0.0), 1.0); }
            end
        """;

    /// <summary>However the depth texture is produced, transparent objects can read it, up to the last column and row.</summary>
    [Theory]
    [InlineData(DepthMapOption.DelayBlit, GPUDrivenFlag.None)]
    [InlineData(DepthMapOption.DelayBlit, GPUDrivenFlag.GenDepthMap)]
    [InlineData(DepthMapOption.PerDraw, GPUDrivenFlag.None)]
    [InlineData(DepthMapOption.Auto, GPUDrivenFlag.None)]
    public void Shaders_read_the_depth_of_what_was_drawn(DepthMapOption option, GPUDrivenFlag gpu)
    {
        Pipeline.depthmap = option;
        Pipeline.gpuDrivenFlag = gpu;
        var feature = new Feature { Needs = AttributeFlag.DepthMap };
        Feature.Allow(Pipeline, feature);
        Features.Instance.AddFeature(feature, CameraTagFlag.MainCamera, PassEvent.AfterRenderingOpaques);
        // A corner of the view stays free.
        Box(new Vector3(2, 2, 0), new Vector3(10, 10, 1), Lit(Color.White)).Transform.Position = new Vector3(4, 4, 0);
        Box(Vector3.Zero, Vector3.One, new Material(Shader.Create(ShowDepth, "show-depth.shader")));
        Near(new Color32(255, 255, 255, 255), Draw(0.02f, 0.02f));
        Near(new Color32(0, 0, 0, 255), At(Display.Screen, 1f, 1f));
        Near(new Color32(0, 0, 0, 255), At(Display.Screen, 0.98f, 0.5f));
    }
}
