namespace SrpEngine.LOD;

/// <summary>A culler that <see cref="LODs"/> runs before a camera draws.</summary>
public interface ILODCulling
{
    /// <summary>The LOD settings have changed: drops what was derived from them.</summary>
    void SetDirty();

    void Culling(PipelineContext pipelineContext);

    void Dispose();

    /// <summary>The name of its profiler sample.</summary>
    string GetName();
}
