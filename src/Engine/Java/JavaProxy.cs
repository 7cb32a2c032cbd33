using System.Reflection;

namespace Engine;

/// <summary>
/// An object that the Java side sees as one with this interface: it calls the methods of the derived class by name, always
/// on a thread of its own. Booleans, numbers and strings arrive as such, all else as a <see cref="JavaObject"/>.
/// </summary>
public abstract class JavaProxy(string interfaceName)
{
    private const BindingFlags Methods = JavaMembers.Instance | BindingFlags.NonPublic;

    public string InterfaceName { get; } = interfaceName;

    /// <summary>For emulated classes: calls the method a little later on the Java side's callback thread.</summary>
    public void Raise(string method, params object?[] arguments) => JavaThread.Callbacks.Post(() => Run(method, arguments));

    /// <summary>Calls the method on the current thread, which must be one of the Java side's.</summary>
    internal void Run(string method, params object?[] arguments)
    {
        var values = Array.ConvertAll(arguments, static value =>
            value is null or string or JavaObject || value.GetType().IsPrimitive ? value : new JavaObject(value));
        var found = JavaMembers.FindMethod(GetType(), method, values, Methods);
        if (found is null)
            Log.Error($"The proxy of {InterfaceName} has no method {method} for {values.Length} such arguments.");
        else
            found.Invoke(this, BindingFlags.DoNotWrapExceptions, null, values, null);
    }
}
