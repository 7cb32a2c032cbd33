namespace Engine;

/// <summary>Enumerations: a name, several names with commas, or the number.</summary>
internal sealed class EnumFormat(Type type) : ValueFormat
{
    public override string Description => $"one of {string.Join(", ", Enum.GetNames(type))}";

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        object? read = null;
        if (reader.IsNumber)
            read = reader.Integer() is { } number ? Enum.ToObject(type, number) : null;
        else if (Enum.TryParse(type, reader.String(), ignoreCase: true, out var named))
            read = named;
        value = read ?? value;
        return read is not null;
    }

    public override void Write(DataWriter writer, object? value)
    {
        if (Enum.IsDefined(type, value!))
            writer.String(value!.ToString());
        else
            writer.Integer(Convert.ToInt64(value));
    }

    public override Array? ReadPacked(DataReader reader)
    {
        if (reader.NumberCount() is not { } count)
            return null;
        UnpackLimit.Check((long)count * sizeof(long));
        var numbers = new long[count];
        reader.Numbers<long>(numbers);
        var values = Array.CreateInstance(type, count);
        for (var i = 0; i < count; i++)
            values.SetValue(Enum.ToObject(type, numbers[i]), i);
        return values;
    }
}
