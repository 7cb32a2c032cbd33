namespace Engine;

/// <summary>Reads the { "min": …, "max": … } form of particle settings.</summary>
internal static class MinMaxFields
{
    /// <summary>Whether the reader is at an object that starts with one of the two fields. The reader doesn't move.</summary>
    public static bool AreNext(DataReader reader)
    {
        if (reader.Tag != DataTag.Object)
            return false;
        var start = reader.Position;
        var end = reader.EnterObject();
        var areNext = reader.Position < end && reader.Name() is "min" or "max";
        reader.Position = start;
        return areNext;
    }

    /// <summary>Reads both fields; if one is missing, it is the same object as the other.</summary>
    public static bool TryRead(DataReader reader, ValueFormat format, LoadContext context, out object? min, out object? max)
    {
        min = max = null;
        var isValid = true;
        for (var end = reader.EnterObject(); reader.Position < end;)
        {
            var name = reader.Name();
            isValid &= format.TryRead(reader, ref name == "min" ? ref min : ref max, context) && name is "min" or "max";
        }
        min ??= max;
        max ??= min;
        return isValid && min is not null;
    }
}
