using System.Reflection;

namespace Engine;

/// <summary>One saved field or property of a class.</summary>
internal abstract class SavedMember(string name, ValueFormat format)
{
    /// <summary>The name in files.</summary>
    public string Name { get; } = name;

    public ValueFormat Format { get; } = format;

    public abstract MemberInfo Declaration { get; }

    public abstract object? Get(object owner);

    public abstract void Set(object owner, object? value);

    public static SavedMember? Of(FieldInfo field, SavedAttribute? attribute) =>
        ValueFormat.Of(field.FieldType) is { } format ? new SavedField(field, attribute?.Name ?? field.Name, format) : null;

    public static SavedMember? Of(PropertyInfo property, SavedAttribute attribute) =>
        ValueFormat.Of(property.PropertyType) is { } format ? new SavedProperty(property, attribute.Name ?? property.Name, format) : null;

    private sealed class SavedField(FieldInfo field, string name, ValueFormat format) : SavedMember(name, format)
    {
        public override MemberInfo Declaration => @field;

        public override object? Get(object owner) => field.GetValue(owner);

        public override void Set(object owner, object? value) => field.SetValue(owner, value);
    }

    private sealed class SavedProperty(PropertyInfo property, string name, ValueFormat format) : SavedMember(name, format)
    {
        private readonly PropertyAccess access = PropertyAccess.Of(property);

        public override MemberInfo Declaration => property;

        public override object? Get(object owner) => access.Get(owner);

        public override void Set(object owner, object? value) => access.Set(owner, value);
    }
}
