namespace SrpEngine.Modules;

/// <summary>Is told whether a box registered with <see cref="BoundsCullings"/> is near or large enough to be active.</summary>
public interface IBoundsCullingObserver
{
    /// <param name="active">The box's new state.</param>
    /// <param name="param">The value given at registration.</param>
    /// <returns>The cost of the work done, which counts against the frame's budget.</returns>
    int OnCullingInvoke(bool active, int param);
}
