namespace Engine;

/// <summary>
/// Curves: a list of keys [time, value] or [time, value, in tangent, out tangent]. Keys without tangents are joined by straight
/// lines. To set its wrap modes, a curve is written { "keys": […], "before": "Loop", "after": "PingPong" }.
/// </summary>
internal sealed class CurveFormat : ValueFormat
{
    private static readonly EnumFormat Wrap = new(typeof(WrapMode));

    public override string Description => "a list of keys [time, value]";

    public override bool IsShared => false;

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        var curve = new AnimationCurve();
        if (reader.Tag != DataTag.Object)
        {
            if (!TryReadKeys(reader, curve))
                return false;
            value = curve;
            return true;
        }
        var isValid = true;
        for (var end = reader.EnterObject(); reader.Position < end;)
        {
            var name = reader.Name();
            object? mode = null;
            if (name == "keys")
                isValid &= TryReadKeys(reader, curve);
            else if (!Wrap.TryRead(reader, ref mode, context))
                isValid = false;
            else if (name == "before")
                curve.PreWrapMode = (WrapMode)mode!;
            else
                curve.PostWrapMode = (WrapMode)mode!;
        }
        value = curve;
        return isValid;
    }

    public override void Write(DataWriter writer, object? value)
    {
        var curve = (AnimationCurve?)value ?? new AnimationCurve();
        var start = writer.BeginObject();
        writer.Name("keys");
        writer.List(curve.Length);
        foreach (var key in curve.Keys)
            writer.Numbers<float>([key.Time, key.Value, key.InTangent, key.OutTangent, key.TangentMode]);
        writer.Name("before");
        Wrap.Write(writer, curve.PreWrapMode);
        writer.Name("after");
        Wrap.Write(writer, curve.PostWrapMode);
        writer.EndObject(start);
    }

    public override object? Copy(object? value, CloneMap map) => value is AnimationCurve curve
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
        var isLinear = new bool[keys.Length];
        var isValid = true;
        Span<float> numbers = stackalloc float[5];
        for (var i = 0; i < keys.Length; i++)
        {
            var count = reader.NumberCount();
            if (count is not (2 or 4 or 5))
            {
                reader.Skip();
                isValid = false;
                continue;
            }
            numbers.Clear();
            reader.Numbers(numbers[..count.Value]);
            keys[i] = new Keyframe(numbers[0], numbers[1], numbers[2], numbers[3]) { TangentMode = (int)numbers[4] };
            isLinear[i] = count == 2;
        }
        for (var i = 1; i < keys.Length; i++)
        {
            var width = keys[i].Time - keys[i - 1].Time;
            var slope = width == 0f ? 0f : (keys[i].Value - keys[i - 1].Value) / width;
            if (isLinear[i - 1])
                keys[i - 1].OutTangent = slope;
            if (isLinear[i])
                keys[i].InTangent = slope;
        }
        curve.Keys = keys;
        return isValid;
    }
}
