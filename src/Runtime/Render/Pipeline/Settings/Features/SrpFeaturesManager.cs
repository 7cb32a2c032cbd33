/*
 * Scans the loaded assemblies for concrete subclasses of SrpFeaturesComponent and has a
 * SrpFeaturesStack make an instance of each, both on first access to the shared instance.
 */
namespace SrpEngine;

/// <summary>Knows every class of feature settings in the loaded code. For tools.</summary>
public sealed class SrpFeaturesManager
{
    private static readonly Lazy<SrpFeaturesManager> Known = new(static () => new SrpFeaturesManager());

    private SrpFeaturesManager()
    {
        ReloadBaseTypes();
        CreateStack();
    }

    public static SrpFeaturesManager instance => Known.Value;

    public IEnumerable<Type> baseComponentTypes { get; set; } = [];

    public SrpFeaturesStack stack { get; set; } = new();

    /// <summary>
    /// The query runs at once, so types from assemblies loaded later are missing until this and
    /// then CreateStack are called again.
    /// </summary>
    public void ReloadBaseTypes() => baseComponentTypes =
    [
        .. AppDomain.CurrentDomain.GetAssemblies()
            .Where(static assembly => !assembly.IsDynamic)
            .SelectMany(static assembly => assembly.GetTypes())
            .Where(static type => !type.IsAbstract && type.IsSubclassOf(typeof(SrpFeaturesComponent))),
    ];

    public void CreateStack()
    {
        stack = new SrpFeaturesStack();
        stack.Reload(baseComponentTypes);
    }
}
