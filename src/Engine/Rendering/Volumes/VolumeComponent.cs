using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>The settings of one effect. A derived class declares each as a public <see cref="VolumeParameter"/> field with its default.</summary>
[Saved]
public abstract class VolumeComponent
{
    private static readonly ConcurrentDictionary<Type, FieldInfo[]> FieldsByType = new();

    private readonly FieldInfo[] fields;

    protected VolumeComponent() => fields = FieldsByType.GetOrAdd(GetType(), FindParameterFields);

    /// <summary>An inactive component is left out when its volume is blended.</summary>
    [Saved("active")]
    public bool Active { get; set; } = true;

    public int ParameterCount => fields.Length;

    /// <summary>A parameter by its position in declaration order.</summary>
    public VolumeParameter GetParameter(int index) => (VolumeParameter)fields[index].GetValue(this)!;

    private static FieldInfo[] FindParameterFields(Type type) =>
    [
        .. type.GetFields(BindingFlags.Instance | BindingFlags.Public)
            .Where(static member => member.FieldType.IsAssignableTo(typeof(VolumeParameter)))
            .OrderBy(static member => member.MetadataToken),
    ];
}
