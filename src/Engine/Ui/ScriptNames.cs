using System.Numerics;
using Engine;

// Scripts know the events of the controls by these names.
[assembly: ScriptForeignType(typeof(WidgetEvent<bool>), "Engine.UI.Toggle.Event")]
[assembly: ScriptForeignType(typeof(WidgetEvent<float>), "Engine.UI.Slider.Event")]
[assembly: ScriptForeignType(typeof(WidgetEvent<string>), "Engine.UI.InputField.Event")]
[assembly: ScriptForeignType(typeof(WidgetEvent<int>), "Engine.UI.Dropdown.Event")]
[assembly: ScriptForeignType(typeof(WidgetEvent<Vector2>), "Engine.UI.ScrollRect.Event")]

// Their base classes, which add and remove listeners.
[assembly: ScriptForeignType(typeof(ListenerList<Action>), "Engine.Events.Event")]
[assembly: ScriptForeignType(typeof(ListenerList<Action<bool>>), "Engine.Events.Event_bool")]
[assembly: ScriptForeignType(typeof(ListenerList<Action<int>>), "Engine.Events.Event_int")]
[assembly: ScriptForeignType(typeof(ListenerList<Action<float>>), "Engine.Events.Event_float")]
[assembly: ScriptForeignType(typeof(ListenerList<Action<string>>), "Engine.Events.Event_string")]
[assembly: ScriptForeignType(typeof(ListenerList<Action<Vector2>>), "Engine.Events.Event_Vector2")]
