using System.Reflection;

namespace Brennik;

/// <summary>Reflection helpers for fields and structs.</summary>
public static class TypeExtensions
{
    public static bool IsStruct(this Type type) => type is { IsValueType: true, IsPrimitive: false, IsEnum: false };

    /// <summary>The type's own fields, then those of its base classes, each field once.</summary>
    public static FieldInfo[] GetFieldInfosIncludingBaseClasses(this Type type, BindingFlags bindingFlags)
    {
        var fields = new List<FieldInfo>(type.GetFields(bindingFlags));
        for (var ancestor = type.BaseType; ancestor is not null && ancestor != typeof(object); ancestor = ancestor.BaseType)
        {
            foreach (var field in ancestor.GetFields(bindingFlags))
            {
                if (!fields.Exists(known => known.Name == field.Name && known.DeclaringType == field.DeclaringType))
                    fields.Add(field);
            }
        }
        return [.. fields];
    }
}
