namespace Engine;

/// <summary>One render state value of a pass: a constant, or a property that is read at draw time.</summary>
internal readonly record struct StateValue(int Constant, int PropertyId = -1)
{
    public static implicit operator StateValue(int constant) => new(constant);
}
