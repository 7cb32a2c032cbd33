/*
 * Converts particle curves to and from their saved data, telling the accepted shapes apart by the
 * value itself. TryRead settles null and hands the rest to Read, while Write picks the shape from
 * the curve's contents. Keys pass through one shared CurveFormat in both directions.
 */
namespace Engine;

/// <summary>Serialises a <see cref="ParticleCurve"/>: a number, [min, max], a curve's keys, or { "min": keys, "max": keys }.</summary>
internal sealed class ParticleCurveFormat : ValueFormat
{
    private static readonly CurveFormat Curves = new();

    public override string Description => "a number, [min, max], a list of keys [time, value] or { \"min\": keys, \"max\": keys }";

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        // Null is a successful read, whereas a null from Read means failure, so it has to be
        // settled first.
        if (reader.SkipNull())
        {
            value = null;
            return true;
        }
        if (Read(reader, context) is not { } curve)
            return false;
        value = curve;
        return true;
    }

    public override void Write(DataWriter writer, object? value)
    {
        if (value is not ParticleCurve curve)
        {
            writer.Null();
        }
        else if (curve.CurveMax is null)
        {
            writer.Numbers<float>([curve.ConstantMin, curve.ConstantMax]);
        }
        else
        {
            var start = writer.BeginObject();
            writer.Name("min");
            Curves.Write(writer, curve.CurveMin);
            // With max left out, Read uses the min curve for both bounds, so a single curve needs
            // only one entry.
            if (curve.Mode == ParticleCurveMode.TwoCurves)
            {
                writer.Name("max");
                Curves.Write(writer, curve.CurveMax);
            }
            writer.EndObject(start);
        }
    }

    private static ParticleCurve? Read(DataReader reader, LoadContext context)
    {
        if (reader.IsNumber)
            return new ParticleCurve(reader.Single()!.Value);
        // Must come before the curve fallback, which would otherwise be given the range as a list
        // of keys.
        if (reader.NumberCount() == 2)
        {
            Span<float> range = stackalloc float[2];
            reader.Numbers(range);
            return new ParticleCurve(range[0], range[1]);
        }
        object? min = null;
        object? max = null;
        var isValid = reader.Tag == DataTag.Object
            ? MinMaxFields.TryRead(reader, Curves, context, out min, out max)
            : Curves.TryRead(reader, ref min, context);
        return isValid ? new ParticleCurve((AnimationCurve)min!, (AnimationCurve)(max ?? min)!) : null;
    }
}
