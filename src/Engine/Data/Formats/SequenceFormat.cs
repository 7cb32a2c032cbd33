using System.Collections;

namespace Engine;

/// <summary>Arrays and lists. Null and an empty list are different values.</summary>
internal sealed class SequenceFormat(Type type, Type elementType, ValueFormat element) : ValueFormat
{
    public override string Description => $"a list, each {element.Description}";

    public override bool IsShared => false;

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        if (reader.SkipNull())
        {
            value = null;
            return true;
        }
        var values = element.ReadPacked(reader);
        if (values is null)
        {
            if (reader.Tag != DataTag.List)
            {
                reader.Skip();
                return false;
            }
            values = Array.CreateInstance(elementType, reader.EnterList());
            for (var i = 0; i < values.Length; i++)
            {
                var position = reader.Position;
                // The item starts as null, so that a struct gets its own defaults.
                object? item = null;
                if (element.TryRead(reader, ref item, context))
                    values.SetValue(item, i);
                else
                    context.Report(position, $"item {i} has to be {element.Description}");
            }
        }
        value = type.IsArray ? values : Activator.CreateInstance(type, values);
        return true;
    }

    public override void Write(DataWriter writer, object? value)
    {
        if (value is null)
        {
            writer.Null();
            return;
        }
        var list = (IList)value;
        var values = Array.CreateInstance(elementType, list.Count);
        list.CopyTo(values, 0);
        if (values.Length > 0 && element.WritePacked(writer, values))
            return;
        writer.List(values.Length);
        foreach (var item in values)
            element.Write(writer, item);
    }

    public override object? Copy(object? value, CloneMap map)
    {
        if (value is null)
            return null;
        var copy = value is Array array ? (IList)array.Clone() : (IList)Activator.CreateInstance(type, value)!;
        if (!element.IsShared)
        {
            for (var i = 0; i < copy.Count; i++)
                copy[i] = element.Copy(copy[i], map);
        }
        return copy;
    }
}
