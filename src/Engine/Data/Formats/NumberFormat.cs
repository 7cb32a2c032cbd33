using System.Numerics;

namespace Engine;

internal sealed class NumberFormat<T> : VectorFormat<T, T> where T : unmanaged, INumber<T>
{
    private static readonly bool IsInteger = typeof(T) != typeof(float) && typeof(T) != typeof(double);

    public override string Description => IsInteger ? "an integer" : "a number";

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        // Each type is boxed separately, because a common type would turn floats into doubles.
        var read = IsInteger
            ? reader.Integer() is { } integer ? T.CreateTruncating(integer) : null
            : typeof(T) == typeof(float) ? reader.Single() : (object?)reader.Double();
        value = read ?? value;
        return read is not null;
    }

    public override void Write(DataWriter writer, object? value)
    {
        if (value is float single)
            writer.Single(single);
        else if (value is double number)
            writer.Double(number);
        else
            writer.Integer(long.CreateTruncating((T)value!));
    }
}
