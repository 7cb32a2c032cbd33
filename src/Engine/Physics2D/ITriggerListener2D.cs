namespace Engine;

/// <summary>A component that is told when a 2D collider on its object begins to overlap another, and one of the two is a trigger.</summary>
public interface ITriggerListener2D
{
    void OnTriggerEnter2D(Collider2D other);
}
