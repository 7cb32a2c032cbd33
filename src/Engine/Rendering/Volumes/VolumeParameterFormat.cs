namespace Engine;

/// <summary>Volume parameters: a plain value, which overrides, or { "value": …, "override": … }. Their limits come from the code.</summary>
internal sealed class VolumeParameterFormat(Type type) : ValueFormat
{
    private SavedType Members => field ??= SavedType.Of(type);

    public override string Description => Members.Find("value")!.Format.Description;

    public override bool IsShared => false;

    public override bool TryRead(DataReader reader, ref object? value, LoadContext context)
    {
        if (value is not VolumeParameter parameter)
        {
            reader.Skip();
            return false;
        }

        if (reader.Tag == DataTag.Object)
        {
            Members.Read(reader, parameter, context);
            return true;
        }

        var member = Members.Find("value")!;
        var content = member.Get(parameter);
        if (!member.Format.TryRead(reader, ref content, context))
            return false;
        member.Set(parameter, content);
        parameter.IsOverridden = true;
        return true;
    }

    public override void Write(DataWriter writer, object? value) => Members.Write(writer, value!);

    public override object? Copy(object? value, CloneMap map) => (value as VolumeParameter)?.Clone();
}
