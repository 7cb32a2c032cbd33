namespace SrpEngine;

/// <summary>A part of the render engine that its host initialises and disposes. Both calls are idempotent.</summary>
public interface IRenderModule
{
    void Initialize()
    {
    }

    void Dispose();
}
