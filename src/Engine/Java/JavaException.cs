namespace Engine;

/// <summary>A call to the Java side failed, or there is no such class or member.</summary>
public sealed class JavaException(string message, Exception? cause = null) : Exception(message, cause);
