using System.Runtime.CompilerServices;
using Engine;

namespace Scripting;

/// <summary>
/// The C# objects that the scripts of one state hold, each in its own slot. The userdata that scripts see stores the
/// slot index; the slot is freed when Lua collects the userdata.
/// </summary>
internal sealed class HeldObjects
{
    private struct Slot
    {
        public object? Target;
        public int Hash;

        /// <summary>The next slot in the same hash bucket, or the next free slot; -1 ends the chain.</summary>
        public int Next;

        /// <summary>How many userdata refer to this slot: a second one is created when the first is unreachable but not yet finalised.</summary>
        public int ReferenceCount;
    }

    private const int NoSlot = -1;

    private Slot[] slots = new Slot[256];
    private int[] buckets = NewBuckets(256);
    private int used;
    private int firstFree = NoSlot;
    private int sweepPosition;

    /// <summary>How many objects are held.</summary>
    public int Count { get; private set; }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public object? At(int slot) => slots[slot].Target;

    /// <summary>The object's slot, or -1.</summary>
    public int Find(object target)
    {
        var hash = RuntimeHelpers.GetHashCode(target);
        var at = buckets[hash & (buckets.Length - 1)];
        while (at != NoSlot && !ReferenceEquals(slots[at].Target, target))
            at = slots[at].Next;
        return at;
    }

    public int Add(object target)
    {
        if (firstFree == NoSlot && used == slots.Length)
            Grow();
        var at = firstFree;
        if (at == NoSlot)
            at = used++;
        else
            firstFree = slots[at].Next;
        var hash = RuntimeHelpers.GetHashCode(target);
        ref var bucket = ref buckets[hash & (buckets.Length - 1)];
        slots[at] = new Slot { Target = target, Hash = hash, Next = bucket };
        bucket = at;
        Count++;
        return at;
    }

    /// <summary>Counts one more userdata that refers to this slot.</summary>
    public void Hold(int slot) => slots[slot].ReferenceCount++;

    /// <summary>Called when Lua has collected a userdata that refers to this slot.</summary>
    public void Release(int slot)
    {
        if (--slots[slot].ReferenceCount > 0)
            return;
        Forget(slot);
        slots[slot].Next = firstFree;
        firstFree = slot;
    }

    /// <summary>
    /// Releases the next destroyed engine object, even if scripts still refer to it. This also breaks reference cycles that lead from a
    /// component through a callback into Lua and back.
    /// </summary>
    /// <param name="steps">How many slots may still be looked at.</param>
    /// <returns>Its slot, or -1.</returns>
    public int ForgetDestroyed(ref int steps)
    {
        while (steps-- > 0 && used > 0)
        {
            if (sweepPosition >= used)
                sweepPosition = 0;
            var slot = sweepPosition++;
            if (slots[slot].Target is not EngineObject { IsDestroyed: true })
                continue;
            Forget(slot);
            return slot;
        }
        return NoSlot;
    }

    /// <summary>How many slots to look at in a frame, so that all have their turn within a second or two.</summary>
    public int SweepSteps => 256 + used / 64;

    private void Forget(int slot)
    {
        if (slots[slot].Target is null)
            return;
        slots[slot].Target = null;
        Count--;
        ref var link = ref buckets[slots[slot].Hash & (buckets.Length - 1)];
        while (link != slot)
            link = ref slots[link].Next;
        link = slots[slot].Next;
    }

    private void Grow()
    {
        Array.Resize(ref slots, slots.Length * 2);
        buckets = NewBuckets(slots.Length);
        for (var at = 0; at < used; at++)
        {
            if (slots[at].Target is null)
                continue;
            ref var bucket = ref buckets[slots[at].Hash & (buckets.Length - 1)];
            slots[at].Next = bucket;
            bucket = at;
        }
    }

    private static int[] NewBuckets(int count)
    {
        var buckets = new int[count];
        Array.Fill(buckets, NoSlot);
        return buckets;
    }
}
