namespace Engine;

internal sealed class StringFormat : ValueFormat
{
    public override string Description => "a string";

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        var isNull = reader.Tag == DataTag.Null;
        value = reader.String();
        return value is not null || isNull;
    }

    public override void Write(DataWriter writer, object? value) => writer.String((string?)value);
}
