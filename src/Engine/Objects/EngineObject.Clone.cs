namespace Engine;

public abstract partial class EngineObject
{
    /// <summary>
    /// Clones a prefab, scene object, component (with its whole object) or data asset. References within the hierarchy are remapped
    /// to the clone; all others are shared. If the clone is active, its creation callbacks have run when this returns.
    /// </summary>
    /// <param name="original">The object to clone; it is left unchanged.</param>
    /// <param name="parent">The parent of a cloned scene object; null makes it a root of the active scene.</param>
    /// <param name="keepWorldTransform">Whether the clone keeps the original's world transform instead of its local one.</param>
    public static T Instantiate<T>(T original, Transform? parent = null, bool keepWorldTransform = false) where T : EngineObject
    {
        if (original == null)
            throw new ArgumentNullException(nameof(original), "The object to instantiate is null or destroyed.");
        return (T)original.Duplicate(parent, keepWorldTransform);
    }

    /// <summary>Creates the clone for <see cref="Instantiate{T}"/>.</summary>
    private protected virtual EngineObject Duplicate(Transform? parent, bool keepWorldTransform) =>
        throw new NotSupportedException($"A {GetType().Name} can't be copied.");
}
