namespace SrpEngine;

/// <summary>Runs one full-screen pass of a height fog material over the frame.</summary>
public sealed class HightFog(Material? material, int drawPass) : IFeature
{
    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.DepthMap | AttributeFlag.IncludeTransparentDepthMap;

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext) => ScreenPass.Run(pipelineContext, "Hight Fog", material, drawPass);
}
