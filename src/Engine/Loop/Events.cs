namespace Engine;

/// <summary>Raises events safely: an exception in one listener is logged, and the others are still called.</summary>
internal static class Events
{
    public static void Raise(Action? listeners) => CallEach(listeners, 0, static (listener, _) => listener());

    public static void Raise<T>(Action<T>? listeners, T value) =>
        CallEach(listeners, value, static (listener, value) => listener(value));

    public static void Raise<T1, T2>(Action<T1, T2>? listeners, T1 first, T2 second) =>
        CallEach(listeners, (first, second), static (listener, values) => listener(values.first, values.second));

    private static void CallEach<TListener, TValue>(TListener? listeners, TValue value, Action<TListener, TValue> call) where TListener : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                call(listener, value);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }
}
