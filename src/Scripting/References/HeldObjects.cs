using System.Runtime.CompilerServices;
using Engine;

namespace Scripting;

/// <summary>
/// The C# objects that the scripts of one state hold, each at a place of its own. The place stands in the userdata that
/// scripts see; it is free again when Lua has collected that.
/// </summary>
internal sealed class HeldObjects
{
    private struct Place
    {
        public object? Target;
        public int Hash;

        /// <summary>The next place with a hash of the same bucket, or the next free place; -1 ends the chain.</summary>
        public int Next;

        /// <summary>How many userdata name this place: a second one is made when the first is dying, but not yet collected.</summary>
        public int Holders;
    }

    private const int None = -1;

    private Place[] places = new Place[256];
    private int[] buckets = NewBuckets(256);
    private int used;
    private int firstFree = None;
    private int sweepPosition;

    /// <summary>How many objects are held.</summary>
    public int Count { get; private set; }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public object? At(int place) => places[place].Target;

    /// <summary>The object's place, or -1.</summary>
    public int Find(object target)
    {
        var hash = RuntimeHelpers.GetHashCode(target);
        var at = buckets[hash & (buckets.Length - 1)];
        while (at != None && !ReferenceEquals(places[at].Target, target))
            at = places[at].Next;
        return at;
    }

    public int Add(object target)
    {
        if (firstFree == None && used == places.Length)
            Grow();
        var at = firstFree;
        if (at == None)
            at = used++;
        else
            firstFree = places[at].Next;
        var hash = RuntimeHelpers.GetHashCode(target);
        ref var bucket = ref buckets[hash & (buckets.Length - 1)];
        places[at] = new Place { Target = target, Hash = hash, Next = bucket };
        bucket = at;
        Count++;
        return at;
    }

    /// <summary>Notes a further userdata for this place.</summary>
    public void Hold(int place) => places[place].Holders++;

    /// <summary>Notes that Lua has collected a userdata of this place.</summary>
    public void Release(int place)
    {
        if (--places[place].Holders > 0)
            return;
        Forget(place);
        places[place].Next = firstFree;
        firstFree = place;
    }

    /// <summary>
    /// Lets go of the destroyed engine objects among the next places, however long scripts go on naming them. This also ends
    /// circles that lead from a component through a callback into Lua and back.
    /// </summary>
    public void SweepDestroyed(int steps)
    {
        for (steps = Math.Min(steps, used); steps > 0; steps--)
        {
            if (sweepPosition >= used)
                sweepPosition = 0;
            if (places[sweepPosition].Target is EngineObject { IsDestroyed: true })
                Forget(sweepPosition);
            sweepPosition++;
        }
    }

    private void Forget(int place)
    {
        if (places[place].Target is null)
            return;
        places[place].Target = null;
        Count--;
        ref var link = ref buckets[places[place].Hash & (buckets.Length - 1)];
        while (link != place)
            link = ref places[link].Next;
        link = places[place].Next;
    }

    private void Grow()
    {
        Array.Resize(ref places, places.Length * 2);
        buckets = NewBuckets(places.Length);
        for (var at = 0; at < used; at++)
        {
            if (places[at].Target is null)
                continue;
            ref var bucket = ref buckets[places[at].Hash & (buckets.Length - 1)];
            places[at].Next = bucket;
            bucket = at;
        }
    }

    private static int[] NewBuckets(int count)
    {
        var buckets = new int[count];
        Array.Fill(buckets, None);
        return buckets;
    }
}
