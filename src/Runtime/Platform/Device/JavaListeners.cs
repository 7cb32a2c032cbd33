namespace Brennik;

/// <summary>Java classes that report to one listener.</summary>
internal static class JavaListeners
{
    /// <summary>Finds a class and makes the listener known to it.</summary>
    public static JavaClass Bind(string className, JavaProxy listener)
    {
        var java = new JavaClass(className);
        java.Call("setListener", listener);
        return java;
    }
}
