/*
 * Times one crowd in three states that build on each other: without a pipeline asset, with the
 * render pipeline, and with shadows switched on in that pipeline. The order matters, as the first
 * figure must be taken before the asset is set.
 */
using SrpEngine;

namespace Benchmarks;

/// <summary>What it costs to cull, sort and submit 10,000 visible objects.</summary>
internal sealed class CrowdedScene : Benchmark
{
    private const double Goal = 1.8; // milliseconds

    public override bool NeedsDisplay => true;

    public override void Run()
    {
        Crowd.Create(10_000, materialCount: 4);
        Timing.ReportFrame("10,000 objects, built-in path", Goal);
        var pipeline = DataAsset.Create<QelRenderPipelineAsset>();
        pipeline.shadow.renderingLayerMask = RenderingLayerMask.Default;
        GraphicsSettings.PipelineAsset = pipeline;
        SRPEngine.OnRuntimeInitializeOnLoadMethod();
        Timing.ReportFrame("10,000 objects, render pipeline", Goal);
        pipeline.shadow.isSupportShadow = true;
        pipeline.shadow.shadowDistance = 200f;
        pipeline.shadow.isSupportSoftShadow = true;
        Timing.ReportFrame("the same with shadows", goalMilliseconds: null);
    }
}
