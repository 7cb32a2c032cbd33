namespace Engine;

/// <summary>
/// The ids of up to four scalar or vector properties, packed into one integer. Objects whose property blocks have the same layout
/// are drawn in one call, with a shader variant that reads those properties for each instance.
/// </summary>
internal readonly record struct InstancedLayout(ulong Bits)
{
    /// <summary>The storage block from which such a variant reads: one vector for each property of each instance.</summary>
    public const string BlockName = "InstancedValues";

    private const int MaxProperties = 4;
    private const int BitsPerId = 16;

    public bool IsEmpty => Bits == 0;

    public int Count => (64 - System.Numerics.BitOperations.LeadingZeroCount(Bits) + BitsPerId - 1) / BitsPerId;

    public int this[int index] => (ushort)(Bits >> (index * BitsPerId)) - 1;

    /// <summary>The layout of a block; empty if it holds too many values, or a texture, array or buffer.</summary>
    public static InstancedLayout Of(PropertySheet block)
    {
        if (block.Count > MaxProperties)
            return default;
        var bits = 0UL;
        for (var i = 0; i < block.Count; i++)
        {
            if (block.At(i).Kind is not (PropertyKind.Number or PropertyKind.Vector) || block.IdAt(i) >= ushort.MaxValue)
                return default;
            bits |= (ulong)(block.IdAt(i) + 1) << (i * BitsPerId);
        }

        return new InstancedLayout(bits);
    }

    /// <summary>The layout of these properties.</summary>
    public static InstancedLayout Of(ReadOnlySpan<int> ids)
    {
        var bits = 0UL;
        for (var i = 0; i < ids.Length; i++)
            bits |= (ulong)(ids[i] + 1) << (i * BitsPerId);
        return new InstancedLayout(bits);
    }

    /// <summary>The position of a property in the layout, or −1.</summary>
    public int IndexOf(int id)
    {
        for (var i = 0; i < Count; i++)
        {
            if (this[i] == id)
                return i;
        }

        return -1;
    }
}
