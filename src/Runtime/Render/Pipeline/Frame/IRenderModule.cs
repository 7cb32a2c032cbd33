namespace SrpEngine;

/// <summary>A part of the render engine that its host starts and ends. Both do nothing the second time in a row.</summary>
public interface IRenderModule
{
    void Initialize();

    void Dispose();
}
