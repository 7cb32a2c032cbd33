namespace Engine;

/// <summary>A number of a pass's render state: fixed, or taken from a property when something is drawn.</summary>
internal readonly record struct StateValue(int Constant, int PropertyId = -1)
{
    public static implicit operator StateValue(int constant) => new(constant);
}
