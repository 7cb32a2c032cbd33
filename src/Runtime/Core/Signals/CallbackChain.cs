namespace Brennik;

/// <summary>
/// Callbacks in order of arrival, which may come and go while the chain is walked: one that has gone isn't called any more,
/// those behind it still are, and one that the last callback adds waits for the next walk.
/// </summary>
public sealed class CallbackChain<T> where T : Delegate
{
    private Link? first;
    private Link? last;

    /// <summary>The newest of the links that went during the present walks; the others follow by <see cref="Link.Previous"/>.</summary>
    private Link? removed;

    private int walks;

    /// <returns>The callback's handle for <see cref="Remove"/>.</returns>
    public Link Add(T callback)
    {
        var link = new Link(this, callback) { Previous = last };
        if (last is null)
            first = link;
        else
            last.Next = link;
        last = link;
        return link;
    }

    /// <returns>False if the callback had already gone.</returns>
    public bool Remove(Link link)
    {
        if (link.Owner != this)
            return false;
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
        CutOff();
        return true;
    }

    public void Clear()
    {
        while (first is not null)
            Remove(first);
    }

    public Walk GetEnumerator() => new(this);

    /// <summary>
    /// Lets go of what stood behind removed links. A walk that stands on one still needs its way on, but after that an old handle
    /// would keep all later callbacks alive.
    /// </summary>
    private void CutOff()
    {
        while (walks == 0 && removed is { } link)
        {
            removed = link.Previous;
            link.Previous = link.Next = null;
        }
    }

    /// <summary>One callback's place in the chain.</summary>
    public sealed class Link
    {
        internal Link(CallbackChain<T> owner, T callback)
        {
            Owner = owner;
            Callback = callback;
        }

        public T Callback { get; }

        /// <summary>The callback is still called.</summary>
        public bool IsActive => Owner is not null;

        internal CallbackChain<T>? Owner { get; set; }

        internal Link? Previous { get; set; }

        internal Link? Next { get; set; }
    }

    public struct Walk : IDisposable
    {
        private readonly CallbackChain<T> chain;
        private Link? next;

        internal Walk(CallbackChain<T> chain)
        {
            this.chain = chain;
            next = chain.first;
            chain.walks++;
            Current = null!;
        }

        public Link Current { get; private set; }

        public bool MoveNext()
        {
            while (next is { Owner: null })
                next = next.Next;
            if (next is null)
                return false;
            Current = next;
            next = next.Next;
            return true;
        }

        public readonly void Dispose()
        {
            chain.walks--;
            chain.CutOff();
        }
    }
}
