namespace Brennik;

/// <summary>
/// Keeps optional features, the payloads, within a budget: those of the lowest priority are disabled first and those of the
/// highest enabled first, within one priority the one that has waited longest.
/// </summary>
[ScriptType]
public sealed class QualityBudget
{
    private readonly PayloadTable enableTable = new(Comparer<int>.Default);
    private readonly PayloadTable disableTable = new(Comparer<int>.Create(static (x, y) => y.CompareTo(x)));

    /// <summary>Counts the calls of <see cref="SetBudget"/>. One from within a callback replaces the change that called it.</summary>
    private int budgetChanges;

    [ScriptMember] public QualityBudget(int budget) => Budget = budget;

    [ScriptMember] public int Budget { get; private set; }

    /// <summary>The cost of the enabled payloads.</summary>
    [ScriptMember] public int Payload => enableTable.Payload;

    /// <summary>Adds a payload and calls one of its callbacks. Only payloads of a lower priority are disabled to make room for it.</summary>
    [ScriptMember]
    public PayloadHandle AddPayload(int priority, int payload, Action? enable, Action? disable)
    {
        var fits = (long)Payload + payload <= Budget;
        if (!fits && (long)Budget - Payload + enableTable.PayloadBelow(priority) > payload)
        {
            Downgrade(Budget - payload);
            fits = true;
        }
        var handle = new PayloadHandle(priority, payload, enable, disable);
        Put(handle, isEnabled: fits);
        return handle;
    }

    /// <summary>Removes a payload without calling it. What it frees is used at the next <see cref="SetBudget"/>.</summary>
    [ScriptMember]
    public void RemovePayload(PayloadHandle? handle)
    {
        if (handle is not null)
            (handle.EnableTable ? enableTable : disableTable).Remove(handle);
    }

    [ScriptMember]
    public void SetBudget(int budget)
    {
        Budget = budget;
        budgetChanges++;
        if (Payload < budget)
            Upgrade();
        else
            Downgrade(budget);
    }

    private void Downgrade(int limit)
    {
        var change = budgetChanges;
        while (change == budgetChanges && Payload > limit && enableTable.First is { } handle)
            Put(handle, isEnabled: false);
    }

    private void Upgrade()
    {
        var change = budgetChanges;
        while (change == budgetChanges && disableTable.First is { } handle && (long)Payload + handle.Cost <= Budget)
            Put(handle, isEnabled: true);
    }

    /// <summary>The callback runs last, so that it may use the budget itself.</summary>
    private void Put(PayloadHandle handle, bool isEnabled)
    {
        RemovePayload(handle);
        handle.EnableTable = isEnabled;
        (isEnabled ? enableTable : disableTable).Add(handle);
        try
        {
            var callback = (isEnabled ? handle.Enable : handle.Disable) ?? throw new InvalidOperationException("A payload of the quality budget lacks a callback.");
            callback();
        }
        catch (Exception e)
        {
            Log.Error(e.Message);
        }
    }

    /// <summary>One payload, and the caller's receipt for it.</summary>
    public sealed class PayloadHandle
    {
        internal PayloadHandle(int priority, int cost, Action? enable, Action? disable)
        {
            (Priority, Cost, Enable, Disable) = (priority, cost, enable, disable);
            Node = new LinkedListNode<PayloadHandle>(this);
        }

        public int Priority { get; }

        /// <summary>Whether the payload is enabled.</summary>
        public bool EnableTable { get; internal set; }

        internal int Cost { get; }

        internal Action? Enable { get; }

        internal Action? Disable { get; }

        internal LinkedListNode<PayloadHandle> Node { get; }
    }

    /// <summary>A queue of payloads for each priority.</summary>
    private sealed class PayloadTable(IComparer<int> order)
    {
        private readonly SortedList<int, LinkedList<PayloadHandle>> lists = new(order);

        public int Payload { get; private set; }

        public PayloadHandle? First => lists.Count > 0 ? lists.GetValueAtIndex(0).First!.Value : null;

        public int PayloadBelow(int priority) => lists.Where(entry => entry.Key < priority).SelectMany(static entry => entry.Value).Sum(static handle => handle.Cost);

        public void Add(PayloadHandle handle)
        {
            if (!lists.TryGetValue(handle.Priority, out var list))
                lists[handle.Priority] = list = [];
            list.AddLast(handle.Node);
            Payload += handle.Cost;
        }

        public void Remove(PayloadHandle handle)
        {
            if (!lists.TryGetValue(handle.Priority, out var list) || handle.Node.List != list)
                return;
            list.Remove(handle.Node);
            Payload -= handle.Cost;
            if (list.Count == 0)
                lists.Remove(handle.Priority);
        }
    }
}
