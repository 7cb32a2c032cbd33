using System.Numerics;
using SrpEngine;

namespace Benchmarks;

/// <summary>What property blocks cost in a crowd, and what recording commands allocates.</summary>
internal sealed class PropertyBlocks : Benchmark
{
    public override bool NeedsDisplay => true;

    public override void Run()
    {
        var renderers = Crowd.Create(10_000, materialCount: 4);
        Timing.ReportFrame("10,000 objects without blocks", goalMilliseconds: null);
        var block = new PropertyBlock();
        var random = new Random(1);
        random.Shuffle(renderers);
        foreach (var renderer in renderers[..1000])
        {
            block.SetColor("_MainColor", new Color(random.NextSingle(), random.NextSingle(), 1f));
            renderer.SetPropertyBlock(block);
        }

        Timing.ReportFrame("1,000 of them with a block of their own", 1.5);
        ReportRecording();
        ReportDepthMap();
    }

    private static void ReportRecording()
    {
        var commands = new CommandBuffer();
        var target = new RenderTexture(new RenderTextureDescriptor(64, 64));
        var material = new Material(Shader.Find("Brennik/Copy"));
        var mesh = Crowd.Ring(3);
        var block = new PropertyBlock();
        var offset = 0f;
        Report.AtMost("a material value set after a recorded blit", Allocated(() =>
        {
            commands.Blit(Texture2D.White, target, material);
            material.SetFloat("_Offset", offset++);
        }), "bytes", 0);
        Report.AtMost("a draw whose block holds arrays", Allocated(() =>
        {
            block.Clear();
            block.SetVectorArray(PerObjectProperties.LightIndices, [Vector4.Zero, Vector4.One]);
            block.SetLightProbes([default]);
            commands.DrawMesh(mesh, Matrix4.Identity, material, values: block);
        }), "bytes", 0);

        long Allocated(Action record) => Timing.Median(() =>
        {
            record();
            commands.Execute();
            commands.Clear();
        }).Bytes;
    }

    private static void ReportDepthMap()
    {
        var pipeline = DataAsset.Create<QelRenderPipelineAsset>();
        pipeline.depthmap = DepthMapOption.DelayBlit;
        GraphicsSettings.PipelineAsset = pipeline;
        SRPEngine.OnRuntimeInitializeOnLoadMethod();
        Report.AtMost("a frame with a depth map", Timing.Median(Frame.Run).Bytes, "bytes", 0);
    }
}
