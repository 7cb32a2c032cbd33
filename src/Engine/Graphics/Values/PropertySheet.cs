using System.Numerics;

namespace Engine;

/// <summary>
/// Values by property id: the storage behind materials, property blocks and the globals. A sheet that is cleared and refilled
/// reuses its arrays.
/// </summary>
internal sealed class PropertySheet
{
    private static long lastVersion;

    private int[] ids = new int[8];
    private PropertyValue[] values = new PropertyValue[8];
    private int count;
    private List<Array>? spareArrays;

    /// <summary>Changes whenever a value does; only copies of a sheet share a version.</summary>
    public long Version { get; private set; } = ++lastVersion;

    public bool IsEmpty => count == 0;

    public int Count => count;

    /// <summary>The index of a property, or −1.</summary>
    public int IndexOf(int id) => ids.AsSpan(0, count).IndexOf(id);

    public int IdAt(int index) => ids[index];

    public ref readonly PropertyValue At(int index) => ref values[index];

    /// <summary>The value of a property; an empty one if it isn't set.</summary>
    public PropertyValue Get(int id) => IndexOf(id) is >= 0 and var index ? values[index] : default;

    /// <summary>Sets a value that is not an array.</summary>
    public void Set(int id, in PropertyValue value)
    {
        ref var slot = ref Slot(id);
        if (slot.Equals(value))
            return;
        slot = value;
        Version = ++lastVersion;
    }

    /// <summary>Sets an array value; a shorter one leaves the rest of an older, longer one as it is.</summary>
    public void SetArray<T>(int id, PropertyKind kind, ReadOnlySpan<T> data) where T : unmanaged =>
        data.CopyTo(WriteArray<T>(id, kind, data.Length));

    /// <summary>Returns the first elements of an array value for the caller to fill.</summary>
    public Span<T> WriteArray<T>(int id, PropertyKind kind, int length) where T : unmanaged
    {
        ref var slot = ref Slot(id);
        if (slot.Reference is not T[] array || array.Length < length)
            slot = new PropertyValue { Kind = kind, Reference = array = RentArray<T>(length) };
        slot.Length = Math.Max(slot.Length, length);
        slot.Number = Version = ++lastVersion;
        return array.AsSpan(0, length);
    }

    public void Clear()
    {
        if (count == 0)
            return;
        for (var i = count - 1; i >= 0; i--)
        {
            if (values[i].IsArray)
                (spareArrays ??= []).Add((Array)values[i].Reference!);
            values[i] = default;
        }

        count = 0;
        Version = ++lastVersion;
    }

    /// <summary>Gives the sheet a version that no other has, as if a value had changed.</summary>
    public void Touch() => Version = ++lastVersion;

    /// <summary>Makes this sheet an independent copy of another one.</summary>
    public void CopyFrom(PropertySheet other)
    {
        if (ReferenceEquals(other, this))
            return;
        Clear();
        Add(other);
        Version = other.Version;
    }

    /// <summary>Copies all values of another sheet over the own ones of the same names.</summary>
    public void Add(PropertySheet other)
    {
        for (var i = 0; i < other.count; i++)
        {
            var copy = CopyOf(other.values[i]);
            Slot(other.ids[i]) = copy;
        }
        Version = ++lastVersion;
    }

    private PropertyValue CopyOf(PropertyValue value)
    {
        value.Reference = value.Kind switch
        {
            PropertyKind.Floats => CopyOf(value.Elements<float>()),
            PropertyKind.Vectors => CopyOf(value.Elements<Vector4>()),
            PropertyKind.Matrices => CopyOf(value.Elements<Matrix4>()),
            _ => value.Reference,
        };
        return value;
    }

    private T[] CopyOf<T>(ReadOnlySpan<T> elements)
    {
        var array = RentArray<T>(elements.Length);
        elements.CopyTo(array);
        return array;
    }

    /// <summary>Takes the last spare array of the type and replaces it if it is too short, so spares never pile up.</summary>
    private T[] RentArray<T>(int length)
    {
        for (var i = (spareArrays?.Count ?? 0) - 1; i >= 0; i--)
        {
            if (spareArrays![i] is not T[] spare)
                continue;
            spareArrays.RemoveAt(i);
            if (spare.Length >= length)
                return spare;
            break;
        }

        return new T[BitOperations.RoundUpToPowerOf2((uint)length)];
    }

    private ref PropertyValue Slot(int id)
    {
        var index = IndexOf(id);
        return ref index >= 0 ? ref values[index] : ref Append(id);
    }

    private ref PropertyValue Append(int id)
    {
        if (count == ids.Length)
        {
            Array.Resize(ref ids, count * 2);
            Array.Resize(ref values, count * 2);
        }

        ids[count] = id;
        return ref values[count++];
    }
}
