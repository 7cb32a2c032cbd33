namespace Engine;

/// <summary>
/// References to assets, by name, and within scenes and prefabs to objects and components: "/Court/Gate" from the top,
/// "./Lamp" or "../Door" from the current object. ":Class" after it picks a component where the field would take any.
/// </summary>
internal sealed class ReferenceFormat(Type type) : ValueFormat
{
    public override string Description => $"the name of a {type.Name}";

    public override bool IsShared => false;

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        if (reader.SkipNull())
        {
            value = null;
            return true;
        }
        var position = reader.Position;
        if (reader.String() is not { } link)
            return false;
        value = link.Length == 0 ? null : context.Follow(link, type, position);
        return true;
    }

    public override void Write(DataWriter writer, object? value) =>
        writer.String(value is EngineObject asset && asset != null ? writer.LinkOf(asset) : null);

    public override object? Copy(object? value, CloneMap map) => value is null ? null : map.Find((EngineObject)value);
}
