using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Which callbacks a component class overrides, and so which lists of the loop it joins; and what it forgets after a use.</summary>
internal sealed class CallbackSet
{
    private static readonly ConcurrentDictionary<Type, CallbackSet> Known = new();

    private readonly CallbackList[] lists;
    private readonly bool hasStart;
    private readonly bool watchesRendering;

    private CallbackSet(Type type)
    {
        Order = type.GetCustomAttribute<CallbackOrderAttribute>(inherit: true)?.Order ?? 0;
        ListensToMoves = Overrides(type, "OnMoved");
        ListensToParentChanges = Overrides(type, "OnParentChanged");
        ListensToFrees = Overrides(type, "OnFreed");
        UseFields = new UseFields(type);
        watchesRendering = typeof(Behaviour).IsAssignableFrom(type) && Overrides(type, "OnWillRender");
        hasStart = Overrides(type, CallbackList.Start.Callback);
        lists = typeof(Behaviour).IsAssignableFrom(type)
            ? [.. CallbackList.All.Where(list => Overrides(type, list.Callback))]
            : [];
    }

    public int Order { get; }

    public bool ListensToMoves { get; }

    public bool ListensToParentChanges { get; }

    public bool ListensToFrees { get; }

    public UseFields UseFields { get; }

    public static CallbackSet Of(Type type) => Known.GetOrAdd(type, static t => new CallbackSet(t));

    public void Join(Component component)
    {
        if (component is Behaviour behaviour && !hasStart)
            behaviour.IsStarted = true;
        foreach (var list in lists)
            list.Add((Behaviour)component);
        if (watchesRendering)
            WillRenderCallbacks.Register((Behaviour)component);
    }

    public void Leave(Component component)
    {
        foreach (var list in lists)
            list.MarkStale();
        if (watchesRendering)
            WillRenderCallbacks.Unregister((Behaviour)component);
    }

    private static bool Overrides(Type type, string callback)
    {
        var method = type.GetMethod(callback, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public, []) ??
            type.GetMethod(callback, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public);
        return method is not null && method.DeclaringType != typeof(Component) && method.DeclaringType != typeof(Behaviour);
    }
}
