using System.Globalization;

namespace Engine;

/// <summary>Gradients: { "colors": { "0": "#102040", "1": "#ffc080" }, "alphas": { "0": 1, "0.5": 0 } }; either may be left out.</summary>
internal sealed class GradientFormat : ValueFormat
{
    private static readonly ColorFormat ColorValue = new();
    private static readonly NumberFormat<float> AlphaValue = new();

    public override string Description => "{ \"colors\": { position: colour, … }, \"alphas\": { position: alpha, … } }";

    public override bool IsShared => false;

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        var gradient = new Gradient();
        var isValid = reader.Tag == DataTag.Object;
        if (!isValid)
            reader.Skip();
        for (var end = isValid ? reader.EnterObject() : 0; reader.Position < end;)
        {
            if (reader.Name() == "colors")
                gradient.ColorKeys = [.. ReadKeys(reader, ColorValue, context, ref isValid).Select(key => new ColorKey((Color)key.Value, key.Position))];
            else
                gradient.AlphaKeys = [.. ReadKeys(reader, AlphaValue, context, ref isValid).Select(key => new AlphaKey((float)key.Value, key.Position))];
        }
        value = isValid ? gradient : value;
        return isValid;
    }

    public override void Write(DataWriter writer, object? value)
    {
        var gradient = (Gradient?)value ?? new Gradient();
        var start = writer.BeginObject();
        WriteKeys(writer, "colors", ColorValue, gradient.ColorKeys.Select(key => (key.Time, (object)key.Color)));
        WriteKeys(writer, "alphas", AlphaValue, gradient.AlphaKeys.Select(key => (key.Time, (object)key.Alpha)));
        writer.EndObject(start);
    }

    public override object? Copy(object? value, CloneMap map) =>
        value is Gradient gradient ? new Gradient { ColorKeys = gradient.ColorKeys, AlphaKeys = gradient.AlphaKeys } : null;

    private static List<(float Position, object Value)> ReadKeys(DataReader reader, ValueFormat format, LoadContext context, ref bool isValid)
    {
        var keys = new List<(float Position, object Value)>();
        if (reader.Tag != DataTag.Object)
        {
            isValid = false;
            reader.Skip();
            return keys;
        }
        for (var end = reader.EnterObject(); reader.Position < end;)
        {
            var hasPosition = float.TryParse(reader.Name(), CultureInfo.InvariantCulture, out var position);
            object? value = null;
            if (format.TryRead(reader, ref value, context) && hasPosition)
                keys.Add((position, value!));
            else
                isValid = false;
        }
        return keys;
    }

    private static void WriteKeys(DataWriter writer, string name, ValueFormat format, IEnumerable<(float Position, object Value)> keys)
    {
        writer.Name(name);
        var start = writer.BeginObject();
        foreach (var (position, value) in keys)
        {
            writer.Name(position.ToString(CultureInfo.InvariantCulture));
            format.Write(writer, value);
        }
        writer.EndObject(start);
    }
}
