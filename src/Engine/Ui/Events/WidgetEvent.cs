namespace Engine;

/// <summary>
/// The listeners of a widget: those stored with the layout, which stay, and those added at run time. What one of them throws is
/// logged and doesn't stop the others.
/// </summary>
[Saved]
[ScriptType("Engine.UI.Button.Event")]
public sealed class WidgetEvent : ListenerList<Action>
{
    [ScriptMember]
    public void Invoke()
    {
        foreach (var stored in Stored)
            stored.Invoke(null);
        var listeners = Added;
        foreach (var listener in listeners)
        {
            if (!IsStillAdded(listeners, listener))
                continue;
            try
            {
                listener();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }
}

/// <inheritdoc cref="WidgetEvent"/>
[Saved]
public sealed class WidgetEvent<T> : ListenerList<Action<T>>
{
    [ScriptMember]
    public void Invoke(T value)
    {
        foreach (var stored in Stored)
            stored.Invoke(value);
        var listeners = Added;
        foreach (var listener in listeners)
        {
            if (!IsStillAdded(listeners, listener))
                continue;
            try
            {
                listener(value);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }
}
