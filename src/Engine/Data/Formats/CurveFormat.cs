namespace Engine;

/// <summary>
/// Curves: a list of keys [time, value] or [time, value, slope before, slope after]. Keys without slopes are joined by straight
/// lines. To go on beyond its ends in another way, a curve is written { "keys": […], "before": "Loop", "after": "PingPong" }.
/// </summary>
internal sealed class CurveFormat : ValueFormat
{
    private static readonly EnumFormat Wrap = new(typeof(WrapMode));

    public override string Looks => "a list of keys [time, value]";

    public override bool IsShared => false;

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        var curve = new AnimationCurve();
        if (reader.Tag != DataTag.Record)
        {
            if (!TryReadKeys(reader, curve))
                return false;
            value = curve;
            return true;
        }
        var fits = true;
        for (var end = reader.EnterRecord(); reader.Position < end;)
        {
            var name = reader.Name();
            object? mode = null;
            if (name == "keys")
                fits &= TryReadKeys(reader, curve);
            else if (!Wrap.TryRead(reader, ref mode, context))
                fits = false;
            else if (name == "before")
                curve.PreWrapMode = (WrapMode)mode!;
            else
                curve.PostWrapMode = (WrapMode)mode!;
        }
        value = curve;
        return fits;
    }

    public override void Write(DataWriter writer, object? value)
    {
        var curve = (AnimationCurve?)value ?? new AnimationCurve();
        var start = writer.BeginRecord();
        writer.Name("keys");
        writer.List(curve.Length);
        foreach (var key in curve.Keys)
            writer.Numbers<float>([key.Time, key.Value, key.InTangent, key.OutTangent, key.TangentMode]);
        writer.Name("before");
        Wrap.Write(writer, curve.PreWrapMode);
        writer.Name("after");
        Wrap.Write(writer, curve.PostWrapMode);
        writer.EndRecord(start);
    }

    public override object? Copy(object? value, CopyMap map) => value is AnimationCurve curve
        ? new AnimationCurve(curve.Keys) { PreWrapMode = curve.PreWrapMode, PostWrapMode = curve.PostWrapMode }
        : null;

    private static bool TryReadKeys(DataReader reader, AnimationCurve curve)
    {
        if (reader.Tag != DataTag.List)
        {
            reader.Skip();
            return false;
        }
        var keys = new Keyframe[reader.EnterList()];
        var isStraight = new bool[keys.Length];
        var fits = true;
        Span<float> numbers = stackalloc float[5];
        for (var i = 0; i < keys.Length; i++)
        {
            var count = reader.NumberCount();
            if (count is not (2 or 4 or 5))
            {
                reader.Skip();
                fits = false;
                continue;
            }
            numbers.Clear();
            reader.Numbers(numbers[..count.Value]);
            keys[i] = new Keyframe(numbers[0], numbers[1], numbers[2], numbers[3]) { TangentMode = (int)numbers[4] };
            isStraight[i] = count == 2;
        }
        for (var i = 1; i < keys.Length; i++)
        {
            var width = keys[i].Time - keys[i - 1].Time;
            var slope = width == 0f ? 0f : (keys[i].Value - keys[i - 1].Value) / width;
            if (isStraight[i - 1])
                keys[i - 1].OutTangent = slope;
            if (isStraight[i])
                keys[i].InTangent = slope;
        }
        curve.Keys = keys;
        return fits;
    }
}
