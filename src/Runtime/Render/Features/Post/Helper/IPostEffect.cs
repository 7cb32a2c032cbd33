namespace SrpEngine;

/// <summary>Edits one effect in the volume profile of a camera. Without the camera, its volume or the effect it does nothing.</summary>
public abstract class IPostEffect(Camera? camera)
{
    protected readonly Camera? camera = camera;

    /// <summary>Advances an effect that changes over time by one frame.</summary>
    public virtual void UpdatePostEffect()
    {
    }

    public virtual void StopPostEffect()
    {
    }
}
