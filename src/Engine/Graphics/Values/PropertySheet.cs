using System.Numerics;

namespace Engine;

/// <summary>Values by property id: the storage behind materials, property blocks and the globals.</summary>
internal sealed class PropertySheet
{
    private static long lastVersion;

    private int[] ids = new int[8];
    private PropertyValue[] values = new PropertyValue[8];
    private int count;

    /// <summary>Changes whenever a value does; only copies of a sheet share a version.</summary>
    public long Version { get; private set; } = ++lastVersion;

    public bool IsEmpty => count == 0;

    /// <summary>The value's slot, or −1.</summary>
    public int IndexOf(int id) => ids.AsSpan(0, count).IndexOf(id);

    public ref readonly PropertyValue At(int index) => ref values[index];

    public void Set(int id, in PropertyValue value)
    {
        ref var slot = ref Slot(id);
        if (slot.IsSameAs(value))
            return;
        slot = value;
        Version = ++lastVersion;
    }

    /// <summary>Sets an array value; a shorter one leaves the rest of an older, longer one as it is.</summary>
    public void SetArray<T>(int id, PropertyKind kind, ReadOnlySpan<T> data) where T : unmanaged
    {
        ref var slot = ref Slot(id);
        if (slot.Kind != kind || slot.Reference is not T[] array || array.Length < data.Length)
            slot = new PropertyValue { Kind = kind, Reference = array = new T[data.Length] };
        data.CopyTo(array);
        Version = ++lastVersion;
    }

    public void Clear()
    {
        if (count == 0)
            return;
        values.AsSpan(0, count).Clear();
        count = 0;
        Version = ++lastVersion;
    }

    /// <summary>Makes this sheet equal to another one, which stays independent.</summary>
    public void CopyFrom(PropertySheet other)
    {
        if (ids.Length < other.count)
        {
            ids = new int[other.ids.Length];
            values = new PropertyValue[other.values.Length];
        }
        count = other.count;
        other.ids.AsSpan(0, count).CopyTo(ids);
        for (var i = 0; i < count; i++)
        {
            values[i] = other.values[i];
            if (values[i].Reference is Array array)
                values[i].Reference = array.Clone();
        }
        Version = other.Version;
    }

    /// <summary>Sets every value of another sheet on this one.</summary>
    public void Overlay(PropertySheet other)
    {
        for (var i = 0; i < other.count; i++)
        {
            var value = other.values[i];
            if (value.Reference is Array array)
                value.Reference = array.Clone();
            Slot(other.ids[i]) = value;
        }
        Version = ++lastVersion;
    }

    private ref PropertyValue Slot(int id)
    {
        var index = IndexOf(id);
        if (index >= 0)
            return ref values[index];
        if (count == ids.Length)
        {
            Array.Resize(ref ids, count * 2);
            Array.Resize(ref values, count * 2);
        }
        ids[count] = id;
        return ref values[count++];
    }
}
