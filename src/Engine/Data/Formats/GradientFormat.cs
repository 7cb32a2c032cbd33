using System.Globalization;

namespace Engine;

/// <summary>Gradients: { "colors": { "0": "#102040", "1": "#ffc080" }, "alphas": { "0": 1, "0.5": 0 } }; either may be left out.</summary>
internal sealed class GradientFormat : ValueFormat
{
    private static readonly ColorFormat ColorValue = new();
    private static readonly NumberFormat<float> AlphaValue = new();

    public override string Looks => "{ \"colors\": { place: colour, … }, \"alphas\": { place: alpha, … } }";

    public override bool IsShared => false;

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        var gradient = new Gradient();
        var fits = reader.Tag == DataTag.Record;
        if (!fits)
            reader.Skip();
        for (var end = fits ? reader.EnterRecord() : 0; reader.Position < end;)
        {
            if (reader.Name() == "colors")
                gradient.ColorKeys = [.. ReadKeys(reader, ColorValue, context, ref fits).Select(key => new ColorKey((Color)key.Value, key.Place))];
            else
                gradient.AlphaKeys = [.. ReadKeys(reader, AlphaValue, context, ref fits).Select(key => new AlphaKey((float)key.Value, key.Place))];
        }
        value = fits ? gradient : value;
        return fits;
    }

    public override void Write(DataWriter writer, object? value)
    {
        var gradient = (Gradient?)value ?? new Gradient();
        var start = writer.BeginRecord();
        WriteKeys(writer, "colors", ColorValue, gradient.ColorKeys.Select(key => (key.Time, (object)key.Color)));
        WriteKeys(writer, "alphas", AlphaValue, gradient.AlphaKeys.Select(key => (key.Time, (object)key.Alpha)));
        writer.EndRecord(start);
    }

    public override object? Copy(object? value, CopyMap map) =>
        value is Gradient gradient ? new Gradient { ColorKeys = gradient.ColorKeys, AlphaKeys = gradient.AlphaKeys } : null;

    private static List<(float Place, object Value)> ReadKeys(DataReader reader, ValueFormat format, LoadContext context, ref bool fits)
    {
        var keys = new List<(float Place, object Value)>();
        if (reader.Tag != DataTag.Record)
        {
            fits = false;
            reader.Skip();
            return keys;
        }
        for (var end = reader.EnterRecord(); reader.Position < end;)
        {
            var hasPlace = float.TryParse(reader.Name(), CultureInfo.InvariantCulture, out var place);
            object? value = null;
            if (format.TryRead(reader, ref value, context) && hasPlace)
                keys.Add((place, value!));
            else
                fits = false;
        }
        return keys;
    }

    private static void WriteKeys(DataWriter writer, string name, ValueFormat format, IEnumerable<(float Place, object Value)> keys)
    {
        writer.Name(name);
        var start = writer.BeginRecord();
        foreach (var (place, value) in keys)
        {
            writer.Name(place.ToString(CultureInfo.InvariantCulture));
            format.Write(writer, value);
        }
        writer.EndRecord(start);
    }
}
