namespace Engine;

/// <summary>The handle of something that is under way, or a reference that holds for a while.</summary>
public interface IHandle
{
    /// <summary>What a component still holds of it once the use of an object has ended.</summary>
    internal IHandle? After(Transform used) => null;
}
