using System.Numerics;
using Engine;

// Scripts know the events of the controls by these names.
[assembly: ScriptForeignType(typeof(WidgetEvent<bool>), "Engine.UI.Toggle.Event")]
[assembly: ScriptForeignType(typeof(WidgetEvent<float>), "Engine.UI.Slider.Event")]
[assembly: ScriptForeignType(typeof(WidgetEvent<string>), "Engine.UI.InputField.Event")]
[assembly: ScriptForeignType(typeof(WidgetEvent<int>), "Engine.UI.Dropdown.Event")]
[assembly: ScriptForeignType(typeof(WidgetEvent<Vector2>), "Engine.UI.ScrollRect.Event")]
