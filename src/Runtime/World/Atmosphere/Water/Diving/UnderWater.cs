namespace SrpEngine;

/// <summary>Runs one full-screen pass of an underwater material over the frame.</summary>
public sealed class UnderWater(Material? material) : IFeature
{
    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.DepthMap;

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext) => ScreenPass.Run(pipelineContext, "Under Water", material, pass: 0);
}
