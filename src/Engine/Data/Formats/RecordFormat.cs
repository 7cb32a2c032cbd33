namespace Engine;

/// <summary>Plain classes and structs that are marked as saved: a record of their fields. Never none.</summary>
internal sealed class RecordFormat(Type type) : ValueFormat
{
    private SavedType Members => field ??= SavedType.Of(type);

    public bool IsValue => type.IsValueType;

    public override string Looks => $"a {type.Name} in braces";

    public override bool IsShared => false;

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        value ??= Members.New();
        if (reader.Tag == DataTag.Record)
        {
            Members.Read(reader, value, context);
            return true;
        }
        var isNone = reader.Tag == DataTag.None;
        reader.Skip();
        return isNone;
    }

    public override void Write(DataWriter writer, object? value) => Members.Write(writer, value ?? Members.New());

    public override object? Copy(object? value, CopyMap map)
    {
        if (value is null)
            return null;
        var copy = Members.New();
        Members.Copy(value, copy, map);
        return copy;
    }
}
