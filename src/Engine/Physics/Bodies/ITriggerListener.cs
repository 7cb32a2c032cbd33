namespace Engine;

/// <summary>A component that hears which moving colliders come into the trigger colliders of its object and leave them.</summary>
public interface ITriggerListener
{
    void OnTriggerEnter(Collider other);

    /// <param name="other">May have been switched off or destroyed meanwhile.</param>
    void OnTriggerLeave(Collider other);
}
