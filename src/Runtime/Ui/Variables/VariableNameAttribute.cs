namespace Brennik;

/// <summary>Tells editors that a field holds the name of a variable, and which variable types it accepts.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class VariableNameAttribute : Attribute
{
    private const int AllTypes = 31;

    private readonly int mask;

    /// <param name="types">The accepted types; without any, all are accepted.</param>
    public VariableNameAttribute(params UIVariableType[] types) =>
        mask = types.Length == 0 ? AllTypes : types.Aggregate(0, static (bits, type) => bits | (1 << (int)type));

    public bool IsValid(UIVariableType type) => (mask & (1 << (int)type)) != 0;
}
