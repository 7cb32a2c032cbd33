namespace Scripting;

/// <summary>
/// All types that scripts can use. Generated code registers an assembly's types when the assembly is loaded; that takes only
/// their names, so it is fast.
/// </summary>
public static unsafe class ScriptCatalog
{
    private static readonly List<ScriptClass> Classes = [];
    private static readonly Dictionary<string, ScriptClass> ByTypeName = [];
    private static readonly Dictionary<Type, ScriptClass> ByType = [];
    private static readonly Dictionary<string, List<nint>> Extensions = [];

    /// <summary>The class of objects that expose no members: scripts can only hold them and pass them on.</summary>
    internal static readonly ScriptClass Opaque = Register(typeof(object).FullName!, null, &DescribeOpaque);

    /// <summary>The names under which scripts find classes and delegate types.</summary>
    public static IEnumerable<string> Paths => Classes.Where(type => type.Path is not null).Select(type => type.Path!);

    internal static IReadOnlyList<ScriptClass> All => Classes;

    /// <summary>The names of the variables whose values scripts get as copies.</summary>
    internal static HashSet<string> CopiedNames { get; } = [];

    /// <summary>The names of the fields that such copies have.</summary>
    internal static HashSet<string> FieldNames { get; } = ["x", "y", "z", "w", "r", "g", "b", "a"];

    /// <summary>Adds an assembly's names of copied variables and of their fields.</summary>
    public static void AddValueNames(string copied, string fields)
    {
        CopiedNames.UnionWith(copied.Split(' '));
        FieldNames.UnionWith(fields.Split(' '));
    }

    /// <summary>Registers a type under a name in the scripts' global table.</summary>
    /// <param name="typeName">The C# type's name as the runtime writes it.</param>
    /// <param name="path">The dotted name.</param>
    /// <param name="onDemand">Whether the name exists only once a script requires it.</param>
    /// <param name="describe">Describes the members when the class is first used.</param>
    /// <param name="enumValues">The values of an enum, as in "Off=0 On=1".</param>
    public static void Add(string typeName, string path, bool onDemand, delegate*<ScriptClassBuilder, void> describe, string? enumValues = null) =>
        Register(typeName, path, describe, onDemand, isOpen: true, enumValues);

    /// <summary>Registers a type that scripts can only find by its full C# name.</summary>
    public static void AddOpen(string typeName, delegate*<ScriptClassBuilder, void> describe) => Register(typeName, null, describe, isOpen: true);

    /// <summary>Adds members to a type, whether it is registered already or later.</summary>
    public static void Extend(string typeName, delegate*<ScriptClassBuilder, void> describe)
    {
        if (ByTypeName.TryGetValue(typeName, out var extended))
            extended.Add(describe);
        else if (Extensions.TryGetValue(typeName, out var waiting))
            waiting.Add((nint)describe);
        else
            Extensions[typeName] = [(nint)describe];
    }

    internal static ScriptClass? Find(string typeName) => ByTypeName.GetValueOrDefault(typeName);

    /// <summary>The class of a type's objects: its own, or that of the nearest base type that has one.</summary>
    internal static ScriptClass Of(Type type)
    {
        if (ByType.TryGetValue(type, out var found))
            return found;
        return ByType[type] = Search(type);
    }

    private static ScriptClass Search(Type type)
    {
        for (var at = type; at is not null && at != typeof(object); at = at.BaseType)
        {
            if (ByTypeName.TryGetValue(at.ToString(), out var found))
                return found;
        }
        if (CollectionMembers.Of(type) is not null)
        {
            var collection = Register(type.ToString(), null, null);
            collection.Type = type;
            return collection;
        }
        foreach (var interfaceType in type.GetInterfaces())
        {
            if (ByTypeName.TryGetValue(interfaceType.ToString(), out var found))
                return found;
        }
        return Opaque;
    }

    private static ScriptClass Register(
        string typeName, string? path, delegate*<ScriptClassBuilder, void> describe, bool onDemand = false, bool isOpen = false, string? enumValues = null)
    {
        // Delegate types of the standard library are registered by each assembly that uses them.
        if (ByTypeName.TryGetValue(typeName, out var known) && (path is null || path == known.Path))
            return known;
        var added = new ScriptClass(Classes.Count, typeName, path) { IsOnDemand = onDemand, IsOpen = isOpen, EnumValues = enumValues };
        Classes.Add(added);
        if (describe != null)
            added.Add(describe);
        ByTypeName[typeName] = added;
        if (Extensions.Remove(typeName, out var waiting))
        {
            foreach (var extension in waiting)
                added.Add((delegate*<ScriptClassBuilder, void>)extension);
        }
        return added;
    }

    private static void DescribeOpaque(ScriptClassBuilder type) => type.Begin(typeof(object), "object");
}
