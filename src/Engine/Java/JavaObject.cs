namespace Engine;

/// <summary>A handle on an object of the Java side. Whatever fails there throws a <see cref="JavaException"/>.</summary>
public sealed class JavaObject
{
    internal JavaObject(object target) => Target = target;

    /// <summary>The application's Android activity, which gives access to the system services.</summary>
    public static JavaObject? CurrentActivity => new JavaClass("com.brennik.player.Player").Get<JavaObject?>("currentActivity");

    internal object Target { get; }

    public void Call(string method, params object?[] arguments) => JavaMembers.Call<object?>(Target.GetType(), Target, method, arguments);

    /// <inheritdoc cref="JavaClass.Call{T}"/>
    public T Call<T>(string method, params object?[] arguments) => JavaMembers.Call<T>(Target.GetType(), Target, method, arguments);

    public T Get<T>(string field) => JavaMembers.Get<T>(Target.GetType(), Target, field);

    public void Set<T>(string field, T value) => JavaMembers.Set(Target.GetType(), Target, field, value);

    /// <summary>What the object's own toString gives.</summary>
    public override string ToString() => Target.ToString() ?? "";
}
