namespace Engine;

/// <summary>
/// Raises events and calls callbacks safely: an exception in one listener is logged, the others are still called, and so is the rest of
/// the caller. Listeners of scripts that have ended are passed over.
/// </summary>
public static class Events
{
    public static void Raise(this Action? listeners) => CallEach(listeners, 0, static (listener, _) => listener());

    public static void Raise<T>(this Action<T>? listeners, T value) =>
        CallEach(listeners, value, static (listener, value) => listener(value));

    public static void Raise<T1, T2>(this Action<T1, T2>? listeners, T1 first, T2 second) =>
        CallEach(listeners, (first, second), static (listener, values) => listener(values.first, values.second));

    public static void Raise<T1, T2, T3>(this Action<T1, T2, T3>? listeners, T1 first, T2 second, T3 third) =>
        CallEach(listeners, (first, second, third), static (listener, values) => listener(values.first, values.second, values.third));

    /// <summary>Calls listeners of any kind, each with a value.</summary>
    /// <param name="listeners">An event or a callback; null if there is none.</param>
    /// <param name="value">What the listeners get.</param>
    /// <param name="call">Passes it to a listener.</param>
    /// <param name="report">Tells of an exception, which is logged without it.</param>
    public static void CallEach<TListener, TValue>(TListener? listeners, TValue value, Action<TListener, TValue> call, Action<Exception>? report = null)
        where TListener : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            TryCall(listener, value, call, report);
    }

    /// <summary>The same for an event that outlives the scripts: listeners of those that have ended are removed from it.</summary>
    public static void CallEach<TListener, TValue>(ref TListener? listeners, TValue value, Action<TListener, TValue> call) where TListener : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            if (TryCall(listener, value, call) is IListenerEnded)
                listeners = (TListener?)Delegate.Remove(listeners, listener);
        }
    }

    /// <summary>Calls one listener and returns what it has thrown: an <see cref="IListenerEnded"/> if it belongs to a script that has ended.</summary>
    public static Exception? TryCall<TListener, TValue>(TListener listener, TValue value, Action<TListener, TValue> call, Action<Exception>? report = null)
        where TListener : Delegate
    {
        try
        {
            call(listener, value);
            return null;
        }
        catch (Exception e)
        {
            if (report is null)
                Log.Exception(e);
            else if (e is not IListenerEnded)
                report(e);
            return e;
        }
    }

    /// <summary>Runs something that mustn't keep its caller from going on, and returns what it has thrown.</summary>
    public static Exception? Try(this Action action, Action<Exception>? report = null) => TryCall(action, 0, static (action, _) => action(), report);
}
