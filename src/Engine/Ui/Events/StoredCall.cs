using System.Globalization;
using System.Reflection;

namespace Engine;

/// <summary>A persistent listener, serialized with a prefab: it calls a public method of an object or component, or sets a property.</summary>
[Saved]
public sealed class StoredCall
{
    /// <summary>A scene object or component.</summary>
    public EngineObject? Target;

    /// <summary>The name of a method or of a property that is to be set.</summary>
    public string Member = "";

    /// <summary>The argument as a string; null passes the event's value.</summary>
    public string? Argument;

    private MethodInfo? method;

    internal void Invoke(object? eventValue)
    {
        if (Target == null)
            return;
        try
        {
            method ??= Find(Target.GetType());
            var wanted = method.GetParameters();
            if (wanted.Length == 0)
                method.Invoke(Target, null);
            else
                method.Invoke(Target, [Convert(Argument ?? eventValue, wanted[0].ParameterType)]);
        }
        catch (Exception e)
        {
            Log.Exception(e is TargetInvocationException { InnerException: { } inner } ? inner : e, Target);
        }
    }

    private MethodInfo Find(Type type)
    {
        const BindingFlags open = BindingFlags.Public | BindingFlags.Instance;
        foreach (var candidate in type.GetMember(Member, MemberTypes.Method | MemberTypes.Property, open))
        {
            if (candidate is PropertyInfo { SetMethod: { IsPublic: true } setter })
                return setter;
            if (candidate is MethodInfo call && call.GetParameters().Length <= 1)
                return call;
        }
        throw new MissingMemberException($"A persistent listener calls '{Member}', which is not a public member of {type.Name}.");
    }

    private static object? Convert(object? value, Type type)
    {
        if (value is null || type.IsInstanceOfType(value))
            return value;
        return type.IsEnum
            ? Enum.Parse(type, value.ToString()!)
            : System.Convert.ChangeType(value, type, CultureInfo.InvariantCulture);
    }
}
