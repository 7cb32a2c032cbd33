namespace SrpEngine.Modules;

/// <summary>Keeps the cost of all visual effects within their budget.</summary>
public sealed class Effects : Singleton<Effects>, IRenderModule
{
    public void Initialize()
    {
    }

    public void Dispose()
    {
    }

    /// <summary>What the effects in the scene need of a camera.</summary>
    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.None;
}
