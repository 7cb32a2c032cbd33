namespace Engine;

/// <summary>Colours: "#rrggbb", "#rrggbbaa", or three or four numbers, which may exceed 1.</summary>
internal sealed class ColorFormat : VectorFormat<Color, float>
{
    public override string Description => "a colour such as \"#ffcc00\" or [1, 0.8, 0]";

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        if (reader.Tag == DataTag.String)
        {
            if (!Color.TryParse(reader.String(), out var color))
                return false;
            value = color;
            return true;
        }
        if (reader.NumberCount() != 3)
            return base.TryRead(reader, ref value, context);
        Span<float> channels = stackalloc float[3];
        reader.Numbers(channels);
        value = new Color(channels[0], channels[1], channels[2]);
        return true;
    }
}
