/*
 * Decides from the type alone which class converts Lua values to it, and creates the generic ones
 * by reflection. Marshaller<T>.Instance runs Find when it is initialised and holds the result for
 * that T. The order of the tests matters, as the first match wins; a type that matches none gets
 * the base Marshaller, which converts at most nil.
 */
namespace Scripting;

/// <summary>Chooses the marshaller for a C# type.</summary>
internal static class Marshallers
{
    /// <returns>A <see cref="Marshaller{T}"/> of the type.</returns>
    public static object Find(Type type)
    {
        if (type == typeof(char))
            return new CharMarshaller();
        // Placed ahead of the array case, so that byte[] is read from a Lua string and not from a
        // table.
        if (type == typeof(byte[]))
            return new BytesMarshaller();
        if (type == typeof(object))
            return new AnyMarshaller();
        if (type == typeof(Type))
            return new TypeMarshaller();
        if (typeof(ScriptReference).IsAssignableFrom(type))
            return Make(typeof(ReferenceMarshaller<>), type);
        if (type.IsSubclassOf(typeof(Delegate)))
            return Make(typeof(CallbackMarshaller<>), type);
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return Make(typeof(NullableMarshaller<>), inner);
        if (type.IsSZArray)
            return Make(typeof(ArrayMarshaller<,>), type, type.GetElementType()!);
        if (type.IsGenericType)
        {
            var arguments = type.GetGenericArguments();
            if (type.GetGenericTypeDefinition() == typeof(List<>))
                return Make(typeof(ListMarshaller<>), arguments);
            // For example, IReadOnlyList<int> can hold an int[] and is read as one; HashSet<int>
            // can't and goes on to the base class.
            if (arguments.Length == 1 && type.IsAssignableFrom(arguments[0].MakeArrayType()))
                return Make(typeof(ArrayMarshaller<,>), type, arguments[0]);
            if (arguments.Length == 2 && type.IsAssignableFrom(typeof(Dictionary<,>).MakeGenericType(arguments)))
                return Make(typeof(MapMarshaller<,,>), type, arguments[0], arguments[1]);
        }
        return Make(typeof(Marshaller<>), type);
    }

    private static object Make(Type kind, params Type[] arguments) => Activator.CreateInstance(kind.MakeGenericType(arguments))!;
}
