/*
 * Maps a C# type to a new object that reads it from the Lua stack, closing the generic crossings
 * over the type by reflection. Crossing<T>.Way calls Find when it is initialised and keeps the
 * result for that T. The first match wins, and a type that matches nothing gets the plain
 * Crossing, which reads at most nil.
 */
namespace Scripting;

/// <summary>Finds the way from scripts for each C# type.</summary>
internal static class Crossings
{
    /// <returns>A <see cref="Crossing{T}"/> of the type.</returns>
    public static object Find(Type type)
    {
        if (type == typeof(string))
            return new TextCrossing();
        if (type == typeof(char))
            return new LetterCrossing();
        // This has to precede the array test, which would otherwise expect a table of numbers for
        // byte[].
        if (type == typeof(byte[]))
            return new BytesCrossing();
        if (type == typeof(object))
            return new AnyCrossing();
        if (type == typeof(Type))
            return new TypeCrossing();
        if (typeof(ScriptReference).IsAssignableFrom(type))
            return Make(typeof(ReferenceCrossing<>), type);
        if (type.IsSubclassOf(typeof(Delegate)))
            return Make(typeof(CallbackCrossing<>), type);
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return Make(typeof(NullableCrossing<>), inner);
        if (type.IsSZArray)
            return Make(typeof(ArrayCrossing<,>), type, type.GetElementType()!);
        if (type.IsGenericType)
        {
            var arguments = type.GetGenericArguments();
            if (type.GetGenericTypeDefinition() == typeof(List<>))
                return Make(typeof(ListCrossing<>), arguments);
            if (arguments.Length == 1 && type.IsAssignableFrom(arguments[0].MakeArrayType()))
                return Make(typeof(ArrayCrossing<,>), type, arguments[0]);
            // For example, IReadOnlyDictionary<string, int> can hold a Dictionary<string, int>, so
            // a table is read into one.
            if (arguments.Length == 2 && type.IsAssignableFrom(typeof(Dictionary<,>).MakeGenericType(arguments)))
                return Make(typeof(MapCrossing<,,>), type, arguments[0], arguments[1]);
        }
        return Make(typeof(Crossing<>), type);
    }

    private static object Make(Type kind, params Type[] arguments) => Activator.CreateInstance(kind.MakeGenericType(arguments))!;
}
