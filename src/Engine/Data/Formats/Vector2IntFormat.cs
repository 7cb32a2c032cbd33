namespace Engine;

/// <summary>Pairs of integers, stored like vectors.</summary>
internal sealed class Vector2IntFormat : ValueFormat
{
    public override string Description => "a list of 2 integers";

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        if (reader.NumberCount() != 2)
        {
            reader.Skip();
            return false;
        }
        Span<int> numbers = stackalloc int[2];
        reader.Numbers(numbers);
        value = new Vector2Int(numbers[0], numbers[1]);
        return true;
    }

    public override void Write(DataWriter writer, object? value)
    {
        var (x, y) = (Vector2Int)value!;
        writer.Numbers<int>([x, y]);
    }
}
