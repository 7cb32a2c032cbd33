/*
 * Binds the getter and setter of one property to typed delegates when the accessor is made, so
 * that later calls go through the delegates alone. Of picks the nested class by the kind of owner
 * and closes it over the owner and value types; callers then see only Get and Set with boxed
 * values.
 */
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// Reads and writes one property of an object through delegates. Reflection compiles a stub for each property that a scene uses, which took
/// longer than to read the scene.
/// </summary>
internal abstract class PropertyAccess
{
    /// <summary>
    /// An instance accessor of a struct receives its owner by reference, which Func and Action
    /// can't express.
    /// </summary>
    private delegate TValue StructGetter<TOwner, TValue>(ref TOwner owner);

    private delegate void StructSetter<TOwner, TValue>(ref TOwner owner, TValue value);

    public abstract object? Get(object owner);

    public abstract void Set(object owner, object? value);

    /// <summary>
    /// The property needs both a getter and a setter, as both delegates are made at once.
    /// </summary>
    public static PropertyAccess Of(PropertyInfo property)
    {
        var owner = property.DeclaringType!;
        var access = (owner.IsValueType ? typeof(OfStruct<,>) : typeof(OfClass<,>)).MakeGenericType(owner, property.PropertyType);
        return (PropertyAccess)Activator.CreateInstance(access, property)!;
    }

    private sealed class OfClass<TOwner, TValue>(PropertyInfo property) : PropertyAccess where TOwner : class
    {
        private readonly Func<TOwner, TValue> getter = property.GetMethod!.CreateDelegate<Func<TOwner, TValue>>();
        private readonly Action<TOwner, TValue> setter = property.SetMethod!.CreateDelegate<Action<TOwner, TValue>>();

        public override object? Get(object owner) => getter((TOwner)owner);

        public override void Set(object owner, object? value) => setter((TOwner)owner, (TValue)value!);
    }

    private sealed class OfStruct<TOwner, TValue>(PropertyInfo property) : PropertyAccess where TOwner : struct
    {
        private readonly StructGetter<TOwner, TValue> getter = property.GetMethod!.CreateDelegate<StructGetter<TOwner, TValue>>();
        private readonly StructSetter<TOwner, TValue> setter = property.SetMethod!.CreateDelegate<StructSetter<TOwner, TValue>>();

        public override object? Get(object owner) => getter(ref Unsafe.Unbox<TOwner>(owner));

        /// <summary>
        /// Unbox refers into the box itself, so the caller's boxed struct changes; a cast would
        /// change a copy.
        /// </summary>
        public override void Set(object owner, object? value) => setter(ref Unsafe.Unbox<TOwner>(owner), (TValue)value!);
    }
}
