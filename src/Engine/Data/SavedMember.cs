/*
 * Gives the serializer one uniform way to get and set a member, whatever declares it. Of chooses
 * the variant: fields, and properties without a setter, go through FieldInfo, while properties
 * with a setter get a generic class closed over their owner and value types. Each variant carries
 * the ValueFormat of its type, and a type without a format yields no member.
 */
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// One saved field or property of a class. Properties are used through delegates: reflection compiles a stub for each that a scene
/// uses, which took longer than to read the scene.
/// </summary>
internal abstract class SavedMember(MemberInfo declaration, SavedAttribute? attribute, ValueFormat format)
{
    /// <summary>
    /// The owner goes by reference, because struct accessors work on the instance itself and not on
    /// a copy.
    /// </summary>
    private delegate TValue StructGetter<TOwner, TValue>(ref TOwner owner);

    private delegate void StructSetter<TOwner, TValue>(ref TOwner owner, TValue value);

    /// <summary>The name in files.</summary>
    public string Name { get; } = attribute?.Name ?? declaration.Name;

    public MemberInfo Declaration { get; } = declaration;

    public ValueFormat Format { get; } = format;

    public abstract object? Get(object owner);

    public abstract void Set(object owner, object? value);

    /// <returns>Null if it isn't part of an object, can't be set, or if values of its type aren't saved.</returns>
    public static SavedMember? Of(MemberInfo declaration, SavedAttribute? attribute)
    {
        if (declaration is not PropertyInfo property)
            return Of((FieldInfo)declaration, declaration, attribute);
        var owner = property.DeclaringType!;
        // A get-only auto property is stored in a field that the compiler names after it, for
        // example <Speed>k__BackingField for Speed. Writing that field replaces the missing
        // setter, while the property stays the declaration and so gives the name. A computed
        // property has no such field and yields null.
        if (property.SetMethod is null)
            return owner.GetField($"<{property.Name}>k__BackingField", BindingFlags.Instance | BindingFlags.NonPublic) is { } field ? Of(field, property, attribute) : null;
        // A setter without a getter is of no use here, since writing and copying need the current
        // value.
        if (property.GetMethod is not { IsStatic: false } || ValueFormat.Of(property.PropertyType) is not { } format)
            return null;
        var member = (owner.IsValueType ? typeof(StructProperty<,>) : typeof(ClassProperty<,>)).MakeGenericType(owner, property.PropertyType);
        return (SavedMember)Activator.CreateInstance(member, property, attribute, format)!;
    }

    /// <summary>
    /// Takes the declaration separately from the field, as the two differ when a backing field
    /// stands in for its property.
    /// </summary>
    private static Field? Of(FieldInfo field, MemberInfo declaration, SavedAttribute? attribute) =>
        !field.IsStatic && ValueFormat.Of(field.FieldType) is { } format ? new Field(field, declaration, attribute, format) : null;

    /// <summary>
    /// Reflection's SetValue writes readonly fields of an instance too, and changes a boxed struct
    /// in its box.
    /// </summary>
    private sealed class Field(FieldInfo field, MemberInfo declaration, SavedAttribute? attribute, ValueFormat format) : SavedMember(declaration, attribute, format)
    {
        public override object? Get(object owner) => field.GetValue(owner);

        public override void Set(object owner, object? value) => field.SetValue(owner, value);
    }

    private sealed class ClassProperty<TOwner, TValue>(PropertyInfo property, SavedAttribute attribute, ValueFormat format) : SavedMember(property, attribute, format)
    {
        private readonly Func<TOwner, TValue> getter = property.GetMethod!.CreateDelegate<Func<TOwner, TValue>>();
        private readonly Action<TOwner, TValue> setter = property.SetMethod!.CreateDelegate<Action<TOwner, TValue>>();

        public override object? Get(object owner) => getter((TOwner)owner);

        public override void Set(object owner, object? value) => setter((TOwner)owner, (TValue)value!);
    }

    private sealed class StructProperty<TOwner, TValue>(PropertyInfo property, SavedAttribute attribute, ValueFormat format) : SavedMember(property, attribute, format)
        where TOwner : struct
    {
        private readonly StructGetter<TOwner, TValue> getter = property.GetMethod!.CreateDelegate<StructGetter<TOwner, TValue>>();
        private readonly StructSetter<TOwner, TValue> setter = property.SetMethod!.CreateDelegate<StructSetter<TOwner, TValue>>();

        public override object? Get(object owner) => getter(ref Unsafe.Unbox<TOwner>(owner));

        /// <summary>
        /// Changes the struct inside the caller's box, so the caller has to keep that box and store
        /// it back where it came from.
        /// </summary>
        public override void Set(object owner, object? value) => setter(ref Unsafe.Unbox<TOwner>(owner), (TValue)value!);
    }
}
