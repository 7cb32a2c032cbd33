namespace Engine;

internal sealed class TextFormat : ValueFormat
{
    public override string Looks => "a text";

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        var isNone = reader.Tag == DataTag.None;
        value = reader.Text();
        return value is not null || isNone;
    }

    public override void Write(DataWriter writer, object? value) => writer.Text((string?)value);
}
