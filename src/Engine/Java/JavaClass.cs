namespace Engine;

/// <summary>A Java class by its full name, for its static members. Whatever fails there throws a <see cref="JavaException"/>.</summary>
public sealed class JavaClass(string fullName)
{
    private readonly Type type = JavaClassRegistry.Find(fullName);

    public void Call(string method, params object?[] arguments) => JavaMembers.Call<object?>(type, null, method, arguments);

    /// <summary>The result is bool, int, long, float, double, string, an array of these or a <see cref="JavaObject"/>, exactly as the method declares it.</summary>
    public T Call<T>(string method, params object?[] arguments) => JavaMembers.Call<T>(type, null, method, arguments);

    public T Get<T>(string field) => JavaMembers.Get<T>(type, null, field);

    public void Set<T>(string field, T value) => JavaMembers.Set(type, null, field, value);
}
