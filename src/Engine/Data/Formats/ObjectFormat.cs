namespace Engine;

/// <summary>Plain classes and structs with <see cref="SavedAttribute"/>, stored as an object of their fields and never loaded as null.</summary>
internal sealed class ObjectFormat(Type type) : ValueFormat
{
    private SavedType Members => field ??= SavedType.Of(type);

    public bool IsValue => type.IsValueType;

    public override string Description => $"a {type.Name} in braces, with {string.Join(", ", Members.Members.Select(static member => member.Name))}";

    public override bool IsShared => false;

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        value ??= Members.New();
        if (reader.Tag == DataTag.Object)
        {
            Members.Read(reader, value, context);
            return true;
        }
        var isNull = reader.Tag == DataTag.Null;
        reader.Skip();
        return isNull;
    }

    public override void Write(DataWriter writer, object? value) => Members.Write(writer, value ?? Members.New());

    public override object? Copy(object? value, CloneMap map) => value is null ? null : Members.Clone(value, map);
}
