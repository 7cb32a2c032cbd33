namespace Engine;

/// <summary>Lets engine objects work with C#'s null operators.</summary>
public static class EngineObjectExtensions
{
    /// <summary>Returns the object, or a real null if it is destroyed: <c>target.OrNull()?.Name</c>, <c>target.OrNull() ?? fallback</c>.</summary>
    public static T? OrNull<T>(this T? target) where T : EngineObject => target == null ? null : target;
}
