namespace Engine;

/// <summary>The execution order of a component class in each phase: lower numbers first, 0 by default, ties in order of creation.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CallbackOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
