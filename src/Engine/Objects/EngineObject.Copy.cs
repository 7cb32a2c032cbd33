namespace Engine;

public abstract partial class EngineObject
{
    /// <summary>
    /// Copies a template, scene object, component (with its whole object) or data asset. References inside a copied tree point at
    /// the copy, all others at the same assets as before. Creation callbacks have run when this returns, if the copy is active.
    /// </summary>
    /// <param name="original">What to copy; it isn't changed.</param>
    /// <param name="parent">Where a copied scene object goes; none for the top of the active scene.</param>
    /// <param name="keepWorldPlacement">Whether the copy's placement counts in the world instead of below the parent.</param>
    public static T Instantiate<T>(T original, Transform? parent = null, bool keepWorldPlacement = false) where T : EngineObject
    {
        if (original == null)
            throw new ArgumentNullException(nameof(original), "There is nothing to copy, or it was destroyed.");
        return (T)original.Duplicate(parent, keepWorldPlacement);
    }

    /// <summary>Makes the copy for <see cref="Instantiate{T}"/>.</summary>
    private protected virtual EngineObject Duplicate(Transform? parent, bool keepWorldPlacement) =>
        throw new NotSupportedException($"A {GetType().Name} can't be copied.");
}
