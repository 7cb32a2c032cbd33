using System.Collections;

namespace Brennik;

/// <summary>
/// A binary max-heap ordered by its comparer. Slot 0 is the root and has one child, slot 1; from there on slot n
/// has the children 2n and 2n + 1. Equal elements come out in the order of their slots, not in that of their arrival.
/// Unlike .NET's queue it ranks the elements themselves, the highest first, and shows its slots.
/// </summary>
public sealed class PriorityQueue<T>(int capacity, IComparer<T>? comparer) : IEnumerable<T>
{
    private const int DefaultCapacity = 16;

    private readonly IComparer<T> comparer = comparer ?? Comparer<T>.Default;
    private T[] heap = new T[capacity];

    public PriorityQueue() : this(DefaultCapacity, null)
    {
    }

    public PriorityQueue(int capacity) : this(capacity, null)
    {
    }

    public PriorityQueue(IComparer<T>? comparer) : this(DefaultCapacity, comparer)
    {
    }

    public int Count { get; private set; }

    /// <summary>The element in a slot; slots aren't in order of rank.</summary>
    public T this[int index] => heap[index];

    public void Push(T value)
    {
        if (Count == heap.Length)
            Array.Resize(ref heap, Math.Max(Count * 2, 1));
        var slot = Count++;
        while (slot >= 1 && comparer.Compare(value, heap[slot / 2]) > 0)
        {
            heap[slot] = heap[slot / 2];
            slot /= 2;
        }
        heap[slot] = value;
    }

    public T Top() => Count > 0 ? heap[0] : throw new InvalidOperationException("The PriorityQueue is empty.");

    public T Pop()
    {
        var top = Top();
        var last = heap[--Count];
        heap[Count] = default!;
        if (Count > 0)
            SiftDown(last);
        return top;
    }

    public void Clear()
    {
        Array.Clear(heap, 0, Count);
        Count = 0;
    }

    public Enumerator GetEnumerator() => new(heap, Count);

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Puts an element into the free root and sifts it down.</summary>
    private void SiftDown(T element)
    {
        // Until it is in place, the root holds it, so that slot 1 is compared with it and not with a gap.
        heap[0] = element;
        var slot = 0;
        for (var child = 0; child < Count; child = slot * 2)
        {
            if (child + 1 < Count && comparer.Compare(heap[child + 1], heap[child]) > 0)
                child++;
            if (comparer.Compare(element, heap[child]) >= 0)
                break;
            heap[slot] = heap[child];
            slot = child;
        }
        heap[slot] = element;
    }

    /// <summary>Enumerates the slots that were filled when the enumeration began.</summary>
    public struct Enumerator(T[] heap, int count) : IEnumerator<T>
    {
        private int index = -1;

        public readonly T Current => heap[index];

        readonly object? IEnumerator.Current => Current;

        public bool MoveNext() => ++index < count;

        public void Reset() => index = -1;

        public readonly void Dispose()
        {
        }
    }
}
