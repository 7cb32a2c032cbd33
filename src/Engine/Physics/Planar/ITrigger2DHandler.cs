namespace Engine;

/// <summary>Receives the events of a 2D trigger collider on the same object.</summary>
public interface ITrigger2DHandler
{
    /// <summary>Called in the first physics step in which another collider overlaps the trigger.</summary>
    void OnTriggerEnter2D(Collider2D other);
}
