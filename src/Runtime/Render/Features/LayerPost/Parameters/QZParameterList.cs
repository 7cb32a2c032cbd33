using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace QZPostProcessing;

/// <summary>
/// The parameter fields of effect settings in declaration order, inherited ones last. It reads the fields on every access, because
/// scripts may replace a parameter whole.
/// </summary>
[OutlivesRestart]
internal sealed class QZParameterList(QZPostProcessEffectSettings owner) : IReadOnlyList<QZParameterOverride>
{
    private static readonly ConcurrentDictionary<Type, FieldInfo[]> FieldsByType = new();

    private readonly FieldInfo[] fields = FieldsByType.GetOrAdd(owner.GetType(), FindFields);

    public int Count => fields.Length;

    public QZParameterOverride this[int index] => (QZParameterOverride)fields[index].GetValue(owner)!;

    public IEnumerator<QZParameterOverride> GetEnumerator() => fields.Select(member => member.GetValue(owner)).OfType<QZParameterOverride>().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private static FieldInfo[] FindFields(Type type) =>
    [
        .. type.GetFields(BindingFlags.Instance | BindingFlags.Public)
            .Where(static member => member.FieldType.IsSubclassOf(typeof(QZParameterOverride)))
            .OrderBy(member => member.DeclaringType != type)
            .ThenBy(static member => member.MetadataToken),
    ];
}
