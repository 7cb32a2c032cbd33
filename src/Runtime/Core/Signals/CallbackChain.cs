namespace Brennik;

/// <summary>
/// A linked list of callbacks that may be modified during enumeration: a removed callback is skipped,
/// later ones are still called, and one that the last callback adds waits for the next enumeration.
/// </summary>
public sealed class CallbackChain<T> where T : Delegate
{
    private const int LeastToSweep = 32;

    private Link? first;
    private Link? last;

    /// <summary>The newest of the links removed during the running enumerations; the others follow by <see cref="Link.Previous"/>.</summary>
    private Link? removed;

    private int activeEnumerators;
    private int count;
    private int sweepAt = LeastToSweep;

    /// <param name="callback">What to call.</param>
    /// <param name="lifetime">When it ends, the callback is removed.</param>
    /// <returns>The callback's handle for <see cref="Remove"/>.</returns>
    public Link Add(T callback, Lifetime lifetime)
    {
        if (++count > sweepAt)
            Sweep();
        var link = new Link(this, callback, lifetime) { Previous = last };
        if (last is null)
            first = link;
        else
            last.Next = link;
        last = link;
        return link;
    }

    /// <returns>False if the callback was already removed.</returns>
    public bool Remove(Link? link)
    {
        if (link?.Owner != this)
            return false;
        count--;
        if (link.Previous is null)
            first = link.Next;
        else
            link.Previous.Next = link.Next;
        if (link.Next is null)
            last = link.Previous;
        else
            link.Next.Previous = link.Previous;
        link.Owner = null;
        link.Previous = removed;
        removed = link;
        UnlinkRemoved();
        return true;
    }

    public void Clear()
    {
        while (first is not null)
            Remove(first);
    }

    public Enumerator GetEnumerator() => new(this);

    /// <summary>Drops what has ended. An enumeration does so too, but a chain that is never called would keep all destroyed components that have listened.</summary>
    private void Sweep()
    {
        for (var link = first; link is not null;)
        {
            var next = link.Next;
            if (!link.IsActive)
                Remove(link);
            link = next;
        }
        sweepAt = Math.Max(count * 2, LeastToSweep);
    }

    /// <summary>
    /// Clears the removed links. An enumerator positioned on one still needs its next pointer, but after that an old handle would
    /// keep all later callbacks alive, and its own, which may hold the handle.
    /// </summary>
    private void UnlinkRemoved()
    {
        while (activeEnumerators == 0 && removed is { } link)
        {
            removed = link.Previous;
            link.Previous = link.Next = null;
            link.Callback = null!;
        }
    }

    /// <summary>The list node of one callback, which also serves as its handle.</summary>
    public sealed class Link : IHandle
    {
        internal Link(CallbackChain<T> owner, T callback, Lifetime lifetime) => (Owner, Callback, Lifetime) = (owner, callback, lifetime);

        /// <summary>Null some time after the removal.</summary>
        public T Callback { get; internal set; }

        /// <summary>The callback is still called.</summary>
        public bool IsActive => Owner is not null && !Lifetime.HasEnded;

        internal Lifetime Lifetime { get; }

        internal CallbackChain<T>? Owner { get; set; }

        internal Link? Previous { get; set; }

        internal Link? Next { get; set; }
    }

    public struct Enumerator : IDisposable
    {
        private readonly CallbackChain<T> chain;
        private Link? next;

        internal Enumerator(CallbackChain<T> chain)
        {
            this.chain = chain;
            next = chain.first;
            chain.activeEnumerators++;
            Current = null!;
        }

        public Link Current { get; private set; }

        public bool MoveNext()
        {
            while (next is { IsActive: false })
            {
                chain.Remove(next);
                next = next.Next;
            }
            if (next is null)
                return false;
            Current = next;
            next = next.Next;
            return true;
        }

        public readonly void Dispose()
        {
            chain.activeEnumerators--;
            chain.UnlinkRemoved();
        }
    }
}
