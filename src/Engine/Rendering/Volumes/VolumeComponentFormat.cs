namespace Engine;

/// <summary>The components of a volume profile, stored inline as objects that name their "class".</summary>
internal sealed class VolumeComponentFormat : ValueFormat
{
    public override string Description => "an object whose \"class\" names a volume component";

    public override bool IsShared => false;

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        var name = reader.Tag == DataTag.Object ? reader.FindString(SavedType.ClassKey) : null;
        if (name is null || TypeNames.Find(name, typeof(VolumeComponent)) is not { } type)
        {
            reader.Skip();
            return false;
        }

        var members = SavedType.Of(type);
        value = members.New();
        members.Read(reader, value, context);
        return true;
    }

    public override void Write(DataWriter writer, object? value) => SavedType.Of(value!.GetType()).Write(writer, value);

    public override object? Copy(object? value, CloneMap map) => value is null ? null : new ObjectFormat(value.GetType()).Copy(value, map);
}
