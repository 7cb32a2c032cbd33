using System.Numerics;

namespace Brennik;

/// <summary>A path through the scene; its parameter runs from 0 to 1.</summary>
public abstract class Spline : Behaviour
{
    /// <summary>Raised after the shape of the path has changed.</summary>
    public event Action? ChangedEvent;

    public abstract Vector3 GetPoint(float t);

    public abstract Vector3 GetVelocity(float t);

    public abstract Vector3 GetDirection(float t);

    protected void RaiseChanged() => ChangedEvent.Raise();
}
