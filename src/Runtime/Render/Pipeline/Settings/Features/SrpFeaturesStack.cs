/*
 * Maps each class to the instance that Reload made for it. Lookups go by exact type, so asking for
 * a base class doesn't find a derived one.
 */
namespace SrpEngine;

/// <summary>One instance with default values of each class of feature settings.</summary>
public sealed class SrpFeaturesStack
{
    private readonly Dictionary<Type, SrpFeaturesComponent> components = [];

    public void Reload(IEnumerable<Type> baseTypes)
    {
        components.Clear();
        // A type that comes twice keeps its last instance.
        foreach (var type in baseTypes)
            components[type] = (SrpFeaturesComponent)DataAsset.Create(type);
    }

    public SrpFeaturesComponent? GetComponent(Type type) => components.GetValueOrDefault(type);

    public T? GetComponent<T>() where T : SrpFeaturesComponent => (T?)GetComponent(typeof(T));
}
