/*
 * Converts between saved data and a ParticleColor, choosing the form by its shape. Reading looks
 * for min and max fields first, then takes any other object as a gradient and the rest as a single
 * colour. Writing emits a gradient or a min and max pair, so a single colour is saved as two equal
 * ones.
 */
namespace Engine;

/// <summary>Serialises a <see cref="ParticleColor"/>: a colour, { "min": colour, "max": colour }, or a gradient.</summary>
internal sealed class ParticleColorFormat : ValueFormat
{
    private static readonly ColorFormat Colors = new();
    private static readonly GradientFormat Gradients = new();

    public override string Description => "a colour, { \"min\": colour, \"max\": colour } or a gradient";

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        if (reader.SkipNull())
        {
            value = null;
            return true;
        }
        // On failure the caller's value stays as it was.
        if (Read(reader, context) is not { } color)
            return false;
        value = color;
        return true;
    }

    public override void Write(DataWriter writer, object? value)
    {
        if (value is not ParticleColor color)
        {
            writer.Null();
        }
        else if (color.Gradient is not null)
        {
            // Min and Max hold only the gradient's two ends, so writing them as a pair would lose
            // the keys between.
            Gradients.Write(writer, color.Gradient);
        }
        else
        {
            var start = writer.BeginObject();
            writer.Name("min");
            Colors.Write(writer, color.Min);
            writer.Name("max");
            Colors.Write(writer, color.Max);
            writer.EndObject(start);
        }
    }

    private static ParticleColor? Read(DataReader reader, LoadContext context)
    {
        // A gradient is an object too, so this test has to come before the one on the tag.
        if (MinMaxFields.AreNext(reader))
            return MinMaxFields.TryRead(reader, Colors, context, out var min, out var max) ? new ParticleColor((Color)min!, (Color)max!) : null;
        object? read = null;
        if (reader.Tag == DataTag.Object)
            return Gradients.TryRead(reader, ref read, context) ? new ParticleColor((Gradient)read!) : null;
        return Colors.TryRead(reader, ref read, context) ? new ParticleColor((Color)read!) : null;
    }
}
