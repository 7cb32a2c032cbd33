using System.Numerics;
using Engine;

// The delegate constructors of the tween module.
[assembly: ScriptForeignType(typeof(Func<float>), "Tween.Getter_float")]
[assembly: ScriptForeignType(typeof(Action<Vector3>), "Tween.Setter_Vector3")]
[assembly: ScriptForeignType(typeof(Action<Color>), "Tween.Setter_Color")]
