namespace Engine;

/// <summary>
/// The components of a kind on an object and below it, inactive ones included. Unlike a list that was collected once, it follows the
/// hierarchy; unlike a search, it costs nothing while that stays as it is.
/// </summary>
public sealed class Descendants<T>(Component owner) where T : class
{
    private T[] found = [];
    private int version = -1;

    /// <summary>Depth first. The array stays as it is when the hierarchy changes, so callbacks may run while it is enumerated.</summary>
    public T[] All
    {
        get
        {
            if (version != owner.Transform.HierarchyVersion)
            {
                version = owner.Transform.HierarchyVersion;
                found = owner.GetComponentsInChildren<T>(includeInactive: true);
            }
            return found;
        }
    }
}
