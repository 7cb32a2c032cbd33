/*
 * Turns a member name and its arguments into a reflection call, on a class if the target is null
 * and otherwise on that object. Handles are unwrapped before the lookup, and a result asked for as
 * a JavaObject is wrapped on the way out. A member that is missing or doesn't fit by type throws
 * before it is used, and what a called method throws becomes the cause of a JavaException.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Finds and uses the members of emulated classes by reflection. Types must match exactly, as on a phone: an int is no long.</summary>
internal static class JavaMembers
{
    public const BindingFlags Static = BindingFlags.Public | BindingFlags.Static;
    public const BindingFlags Instance = BindingFlags.Public | BindingFlags.Instance;

    /// <summary>Reflection copies its list of methods on every request, and games poll some of these methods.</summary>
    private static readonly ConcurrentDictionary<(Type Type, BindingFlags Kind), MethodInfo[]> Methods = new();

    public static T Call<T>(Type type, object? target, string name, object?[] arguments)
    {
        var values = arguments.Length == 0 ? arguments : Array.ConvertAll(arguments, ToJava);
        var method = FindMethod(type, name, values, target is null ? Static : Instance);
        // The return type is checked only after the arguments have picked a method. Calls without
        // a result ask for object, so void methods pass too and give null.
        if (method is null || !Returns<T>(method.ReturnType))
            throw new JavaException($"java.lang.NoSuchMethodError: {Describe<T>(type, name, values)}");
        // DoNotWrapExceptions lets the method's own exception reach Run, so its message isn't
        // hidden in a TargetInvocationException. The tuple spares the lambda a closure.
        return FromJava<T>(Run((method, target, values), static call => call.method.Invoke(call.target, BindingFlags.DoNotWrapExceptions, null, call.values, null)));
    }

    public static T Get<T>(Type type, object? target, string name)
    {
        var field = type.GetField(name, target is null ? Static : Instance);
        if (field is null || !Returns<T>(field.FieldType))
            throw new JavaException($"java.lang.NoSuchFieldError: {Describe<T>(type, name)}");
        return FromJava<T>(Run(target, field.GetValue));
    }

    public static void Set<T>(Type type, object? target, string name, T value)
    {
        var field = type.GetField(name, target is null ? Static : Instance);
        var given = ToJava(value);
        // The value's runtime type decides here, not T.
        if (field is null || !Accepts(field.FieldType, given))
            throw new JavaException($"java.lang.NoSuchFieldError: {Describe<T>(type, name)}");
        field.SetValue(target, given);
    }

    public static MethodInfo? FindMethod(Type type, string name, object?[] arguments, BindingFlags kind)
    {
        // The flags belong to the key because proxies also search non-public methods. The first
        // match wins: a null argument fits several overloads with reference types, and nothing
        // ranks them.
        foreach (var method in Methods.GetOrAdd((type, kind), static key => key.Type.GetMethods(key.Kind)))
        {
            if (method.Name == name && Matches(method.GetParameters(), arguments))
                return method;
        }
        return null;
    }

    private static bool Matches(ParameterInfo[] parameters, object?[] arguments)
    {
        if (parameters.Length != arguments.Length)
            return false;
        for (var i = 0; i < arguments.Length; i++)
        {
            if (!Accepts(parameters[i].ParameterType, arguments[i]))
                return false;
            // All proxies share one C# type, so the interface name tells them apart: a
            // JavaRunnable fits a parameter marked java.lang.Runnable, but no other interface's.
            if (arguments[i] is JavaProxy proxy && parameters[i].GetCustomAttribute<JavaNameAttribute>() is { } wanted && wanted.Name != proxy.InterfaceName)
                return false;
        }
        return true;
    }

    /// <summary>
    /// A boxed int is no instance of long, so 5 doesn't fit a long parameter, while 5L does. Null
    /// fits reference types only.
    /// </summary>
    private static bool Accepts(Type type, object? value) => value is null ? !type.IsValueType : type.IsInstanceOfType(value);

    /// <summary>Whether a caller who asks for T can be given this type; one who asks for an object doesn't care.</summary>
    private static bool Returns<T>(Type type) =>
        typeof(T) == typeof(object) || type == typeof(T) || (typeof(T) == typeof(JavaObject) && !type.IsValueType && type != typeof(string));

    private static object? ToJava(object? value) => value is JavaObject handle ? handle.Target : value;

    private static T FromJava<T>(object? value) =>
        typeof(T) == typeof(JavaObject) && value is not null ? (T)(object)new JavaObject(value) : (T)value!;

    private static object? Run<TArgument>(TArgument argument, Func<TArgument, object?> call)
    {
        try
        {
            return call(argument);
        }
        catch (Exception e)
        {
            throw new JavaException(e.Message, e);
        }
    }

    private static string Describe<T>(Type type, string name, params object?[] arguments) =>
        $"{typeof(T).Name} {type.GetCustomAttribute<JavaNameAttribute>()?.Name ?? type.Name}.{name}({string.Join(", ", arguments.Select(static value => value?.GetType().Name ?? "null"))})";
}
