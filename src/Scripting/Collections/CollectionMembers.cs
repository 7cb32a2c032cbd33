namespace Scripting;

/// <summary>Exposes a C# array, list, dictionary or other collection to scripts by reference.</summary>
internal abstract class CollectionMembers
{
    public abstract void Describe(ScriptClassBuilder type);

    /// <summary>Returns the members for a collection type, or null for any other type.</summary>
    public static CollectionMembers? Of(Type type)
    {
        // A list made by a collection expression has no namespace.
        if (!type.IsArray && (!type.IsGenericType || type.Namespace?.StartsWith("System.Collections", StringComparison.Ordinal) == false))
            return null;
        return Make(type, typeof(IDictionary<,>), typeof(MapMembers<,>))
            ?? Make(type, typeof(IList<>), typeof(ListMembers<>))
            ?? Make(type, typeof(IEnumerable<>), typeof(SequenceMembers<>));
    }

    private static CollectionMembers? Make(Type type, Type interfaceType, Type members)
    {
        var found = Array.Find(type.GetInterfaces(), i => i.IsGenericType && i.GetGenericTypeDefinition() == interfaceType);
        return found is null ? null : (CollectionMembers)Activator.CreateInstance(members.MakeGenericType(found.GetGenericArguments()))!;
    }
}
