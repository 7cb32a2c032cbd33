namespace Engine;

internal sealed class BoolFormat : ValueFormat
{
    public override string Description => "true or false";

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        if (reader.Bool() is not { } read)
            return false;
        value = read;
        return true;
    }

    public override void Write(DataWriter writer, object? value) => writer.Bool((bool)value!);
}
