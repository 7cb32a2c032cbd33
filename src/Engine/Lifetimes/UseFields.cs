using System.Reflection;

namespace Engine;

/// <summary>
/// The private fields of a behaviour that are null again after a use of its object: callbacks, handles and other components, such as one that
/// it follows. What may never be null stays, and so does a <see cref="GameObject"/>, which is mostly one that the component has made.
/// </summary>
internal sealed class UseFields
{
    private const BindingFlags Declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private readonly FieldInfo[] fields;

    public UseFields(Type type)
    {
        var found = new List<FieldInfo>();
        var nullability = new NullabilityInfoContext();
        for (var at = type; at != typeof(Component); at = at.BaseType!)
            found.AddRange(at.GetFields(Declared).Where(IsOfUse));
        fields = [.. found];

        bool IsOfUse(FieldInfo field) => field is { IsPrivate: true, IsInitOnly: false } && IsReference(Nullable.GetUnderlyingType(field.FieldType) ?? field.FieldType)
            && field.Name[0] != '<' && field.DeclaringType!.GetEvent(field.Name, Declared) is null
            && !field.IsDefined(typeof(SavedAttribute)) && !field.IsDefined(typeof(OutlivesUseAttribute))
            && (field.FieldType.IsValueType || nullability.Create(field).WriteState == NullabilityState.Nullable);
    }

    /// <summary>One bit for each field that is null.</summary>
    public ulong Missing(Component owner)
    {
        var missing = 0ul;
        for (var i = 0; i < fields.Length; i++)
            missing |= !fields[i].FieldType.IsValueType && fields[i].GetValue(owner) is null ? 1ul << i : 0ul;
        return missing;
    }

    /// <param name="owner">The component.</param>
    /// <param name="lasting">The fields that it has filled for good, one bit for each.</param>
    /// <param name="used">What has been used. References to its parts and to what is above it stay.</param>
    public void Clear(Component owner, ulong lasting, Transform used)
    {
        for (var i = 0; i < fields.Length; i++)
        {
            if ((lasting >> i & 1) == 0 && fields[i].GetValue(owner) is { } value && !IsNear(value, used))
                fields[i].SetValue(owner, (value as IHandle)?.After(used));
        }
    }

    public static bool IsNear(object? value, Transform used) =>
        value is Component part && (part.Transform.IsChildOf(used) || used.IsChildOf(part.Transform));

    private static bool IsReference(Type type) =>
        type.IsAssignableTo(typeof(Delegate)) || type.IsAssignableTo(typeof(IHandle)) || type.IsAssignableTo(typeof(Component));
}
