namespace Engine;

/// <summary>The enabled components that override one callback, in execution order. It may be modified during iteration.</summary>
internal sealed class CallbackList
{
    public static readonly CallbackList Start = new("OnStart", 0);
    public static readonly CallbackList PhysicsStep = new("OnPhysicsStep", 1);
    public static readonly CallbackList Frame = new("OnFrame", 2);
    public static readonly CallbackList LateFrame = new("OnLateFrame", 3);
    public static readonly CallbackList Gui = new("OnGui", 4);
    public static readonly CallbackList Focus = new("OnFocusChanged", 5);
    public static readonly CallbackList Pause = new("OnPauseChanged", 6);
    public static readonly CallbackList Quit = new("OnQuit", 7);

    public static readonly CallbackList[] All = [Start, PhysicsStep, Frame, LateFrame, Gui, Focus, Pause, Quit];

    private static readonly Comparison<Behaviour> ByOrder = static (a, b) =>
    {
        var order = a.Callbacks.Order.CompareTo(b.Callbacks.Order);
        return order != 0 ? order : a.InstanceId.CompareTo(b.InstanceId);
    };

    private readonly int bit;
    private readonly List<Behaviour> added = [];
    private List<Behaviour> members = [];
    private List<Behaviour> spare = [];
    private int staleCount;
    private int iterationDepth;

    private CallbackList(string callback, int index)
    {
        Callback = callback;
        bit = 1 << index;
    }

    /// <summary>The name of the method that components override.</summary>
    public string Callback { get; }

    public void Add(Behaviour component)
    {
        // A component that was disabled and enabled again before compaction still has its entry.
        if ((component.ListBits & bit) != 0)
            return;
        component.ListBits |= bit;
        added.Add(component);
    }

    public void MarkStale() => staleCount++;

    /// <summary>Raising a callback compacts its list, but rare callbacks, such as quit, would keep destroyed components alive.</summary>
    public static void DropStale()
    {
        foreach (var list in All)
        {
            if (list != Start && list.staleCount > 0 && list.iterationDepth == 0)
                list.Compact();
        }
    }

    /// <summary>Calls every member that is still enabled when its turn comes, after running pending start callbacks.</summary>
    public void Raise(Action<Component> callback)
    {
        RunStarts();
        if (iterationDepth == 0)
            Compact();
        iterationDepth++;
        for (var i = 0; i < members.Count; i++)
        {
            var component = members[i];
            if (component.IsRunning && component.IsStarted)
                component.Call(callback);
        }
        iterationDepth--;
    }

    /// <summary>Runs the start callback of components enabled since the last call, including those that these callbacks add.</summary>
    public static void RunStarts()
    {
        while (Start.added.Count > 0)
        {
            var batch = ListPool<Behaviour>.Take();
            batch.AddRange(Start.added);
            Start.added.Clear();
            batch.Sort(ByOrder);
            foreach (var component in batch)
            {
                component.ListBits &= ~Start.bit;
                if (!component.IsRunning || component.IsStarted || component.IsDying || component.GameObject.IsDying)
                    continue;
                component.IsStarted = true;
                component.SetUp(Behaviour.Start);
            }
            ListPool<Behaviour>.Return(batch);
        }
    }

    private void Compact()
    {
        if (added.Count == 0 && staleCount == 0)
            return;
        added.Sort(ByOrder);
        var next = 0;
        foreach (var member in members)
        {
            while (next < added.Count && ByOrder(added[next], member) < 0)
                Keep(added[next++]);
            Keep(member);
        }
        while (next < added.Count)
            Keep(added[next++]);
        (members, spare) = (spare, members);
        spare.Clear();
        added.Clear();
        staleCount = 0;
    }

    private void Keep(Behaviour component)
    {
        if (component.IsRunning)
            spare.Add(component);
        else
            component.ListBits &= ~bit;
    }
}
