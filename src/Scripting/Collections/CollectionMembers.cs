namespace Scripting;

/// <summary>What scripts can do with an array, list, map or other collection that C# hands them. It isn't copied.</summary>
internal abstract class CollectionMembers
{
    public abstract void Describe(ScriptClassBuilder type);

    /// <summary>The members for a type that is a collection; none for others.</summary>
    public static CollectionMembers? Of(Type type)
    {
        if (!type.IsArray && !(type.IsGenericType && type.Namespace!.StartsWith("System.Collections", StringComparison.Ordinal)))
            return null;
        return Make(type, typeof(IDictionary<,>), typeof(MapMembers<,>))
            ?? Make(type, typeof(IList<>), typeof(ListMembers<>))
            ?? Make(type, typeof(ICollection<>), typeof(SequenceMembers<>))
            ?? Make(type, typeof(IEnumerable<>), typeof(SequenceMembers<>));
    }

    private static CollectionMembers? Make(Type type, Type face, Type members)
    {
        var found = Array.Find(type.GetInterfaces(), i => i.IsGenericType && i.GetGenericTypeDefinition() == face);
        return found is null ? null : (CollectionMembers)Activator.CreateInstance(members.MakeGenericType(found.GetGenericArguments()))!;
    }
}
