namespace Engine;

/// <summary>The running components that override one callback, in their fixed order. May change while it is walked.</summary>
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
    private readonly List<Behaviour> joined = [];
    private List<Behaviour> members = [];
    private List<Behaviour> spare = [];
    private int leavers;
    private int walks;

    private CallbackList(string callback, int index)
    {
        Callback = callback;
        bit = 1 << index;
    }

    /// <summary>The name of the method that components override.</summary>
    public string Callback { get; }

    public void Add(Behaviour component)
    {
        // Calls tidy the list, but some, such as that for the end of the program, hardly ever come.
        const int fewLeavers = 8;
        if (leavers > fewLeavers + (members.Count + joined.Count) / 2 && walks == 0 && this != Start)
            Tidy();
        // One that left and came back before the list was tidied still has its place.
        if ((component.ListBits & bit) != 0)
            return;
        component.ListBits |= bit;
        joined.Add(component);
    }

    public void NoteLeaver() => leavers++;

    /// <summary>Calls every member that is still running when its turn comes. Components without their start callback get it first.</summary>
    public void Raise(Action<Component> callback)
    {
        RunStarts();
        if (walks == 0)
            Tidy();
        walks++;
        for (var i = 0; i < members.Count; i++)
        {
            var component = members[i];
            if (component.IsRunning && component.IsStarted)
                component.Call(callback);
        }
        walks--;
    }

    /// <summary>Starts what was enabled since the last call, also what the starting components add.</summary>
    public static void RunStarts()
    {
        while (Start.joined.Count > 0)
        {
            var batch = ListPool<Behaviour>.Take();
            batch.AddRange(Start.joined);
            Start.joined.Clear();
            batch.Sort(ByOrder);
            foreach (var component in batch)
            {
                component.ListBits &= ~Start.bit;
                if (!component.IsRunning || component.IsStarted || component.IsDying || component.GameObject.IsDying)
                    continue;
                component.IsStarted = true;
                component.Call(Behaviour.Start);
            }
            ListPool<Behaviour>.Return(batch);
        }
    }

    private void Tidy()
    {
        if (joined.Count == 0 && leavers == 0)
            return;
        joined.Sort(ByOrder);
        var next = 0;
        foreach (var member in members)
        {
            while (next < joined.Count && ByOrder(joined[next], member) < 0)
                Keep(joined[next++]);
            Keep(member);
        }
        while (next < joined.Count)
            Keep(joined[next++]);
        (members, spare) = (spare, members);
        spare.Clear();
        joined.Clear();
        leavers = 0;
    }

    private void Keep(Behaviour component)
    {
        if (component.IsRunning)
            spare.Add(component);
        else
            component.ListBits &= ~bit;
    }
}
