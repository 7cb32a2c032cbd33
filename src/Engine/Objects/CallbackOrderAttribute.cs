namespace Engine;

/// <summary>The place of a component class in each phase of the frame: lower numbers first, 0 without this mark, equal ones in order of creation.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CallbackOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
