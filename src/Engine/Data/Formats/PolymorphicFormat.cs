namespace Engine;

/// <summary>Members whose type is an abstract class with <see cref="SavedAttribute"/>: each value names its own class.</summary>
internal sealed class PolymorphicFormat(Type baseType) : ValueFormat
{
    public override string Description => $"an object whose \"{SavedType.ClassKey}\" is a kind of {baseType.Name}";

    public override bool IsShared => false;

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        var name = reader.Tag == DataTag.Object ? reader.FindString(SavedType.ClassKey) : null;
        if (name is null || TypeNames.Find(name, baseType) is not { } type)
        {
            var isNull = reader.Tag == DataTag.Null;
            reader.Skip();
            return isNull;
        }

        var members = SavedType.Of(type);
        value = members.New();
        members.Read(reader, value, context);
        return true;
    }

    public override void Write(DataWriter writer, object? value)
    {
        if (value is null)
            writer.Null();
        else
            SavedType.Of(value.GetType()).Write(writer, value, namesClass: true);
    }

    public override object? Copy(object? value, CloneMap map) => value is null ? null : SavedType.Of(value.GetType()).Clone(value, map);
}
