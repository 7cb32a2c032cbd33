namespace Engine;

/// <summary>
/// A field of a component that keeps its value in the next use of a pooled object, such as a listener that scripts have set for good, or what the
/// component itself keeps up to date.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class OutlivesUseAttribute : Attribute;
