namespace SrpEngine;

/// <summary>One effect of the volume post stack.</summary>
public interface IPost : IExecute
{
    /// <summary>Whether the settings and the blended volumes switch the effect on for this camera.</summary>
    bool IsOpening(PipelineContext context);

    /// <summary>What the effect needs of the camera.</summary>
    AttributeFlag GetAttributeFlag(PipelineContext context);
}
