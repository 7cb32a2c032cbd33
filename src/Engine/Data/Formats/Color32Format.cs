namespace Engine;

/// <summary>Colours in bytes: "#rrggbb" or "#rrggbbaa".</summary>
internal sealed class Color32Format : ValueFormat
{
    public override string Description => "a colour such as \"#ffcc00\"";

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        if (!Color.TryParse(reader.String(), out var color))
            return false;
        value = Color32.From(color);
        return true;
    }

    public override void Write(DataWriter writer, object? value)
    {
        var color = (Color32)value!;
        writer.String($"#{color.R:x2}{color.G:x2}{color.B:x2}{color.A:x2}");
    }
}
