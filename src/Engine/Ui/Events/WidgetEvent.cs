namespace Engine;

/// <summary>
/// The listeners of a widget: persistent ones from the prefab and those added at run time. An exception in one is
/// logged and doesn't stop the others.
/// </summary>
[Saved]
[ScriptType("Engine.UI.Button.Event")]
public sealed class WidgetEvent : ListenerList<Action>
{
    [ScriptMember]
    public void Invoke() => CallAll<object?>(null, static (listener, _) => listener());
}

/// <inheritdoc cref="WidgetEvent"/>
[Saved]
public sealed class WidgetEvent<T> : ListenerList<Action<T>>
{
    [ScriptMember]
    public void Invoke(T value) => CallAll(value, static (listener, value) => listener(value));
}
