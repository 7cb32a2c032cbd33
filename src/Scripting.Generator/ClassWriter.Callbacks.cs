/*
 * Writes the binding class of one delegate type, which works in both directions. Its Invoke lets a
 * script call a C# delegate and reuses the argument and result code of ordinary methods; its
 * nested Callback wraps a script function in a delegate whose Run pushes the arguments and fetches
 * the result. Describe registers both.
 */
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

// Delegate types: Lua functions behind C# delegates, and C# delegates that scripts call.
internal sealed partial class ClassWriter
{
    public string WriteDelegate()
    {
        // Null for types other than delegates, so the caller must pass a delegate type.
        var invoke = type.DelegateInvokeMethod!;
        var overload = new Overload(invoke);
        var shape = Shape(overload);
        code.Open($"internal static unsafe class {Name}");
        code.Open($"private static int Invoke{Signature}");
        WriteSelf();
        code.Line($"if ({WrongCount(overload)}) throw s.NoOverload({Signatures([overload])});");
        WriteCall(overload, shape);
        code.Close();

        code.Open("private sealed class Callback(global::Scripting.CallbackSource source) : global::Scripting.ScriptCallback(source)");
        code.Line($"protected override global::System.Delegate Wrap() => ({type.InCode()})Run;");
        code.Line();
        // Types alone suffice, since CallbackTypes admits no delegate with ref, out or in
        // parameters. Numbered names can't clash with the locals call and s.
        var parameters = invoke.Parameters.Select((parameter, i) => $"{parameter.Type.InCode()} p{i}");
        code.Open($"private {invoke.ReturnType.InCode()} Run({string.Join(", ", parameters)})");
        // The using keeps the call open until the return expression has read the result.
        code.Line("using var call = Begin();");
        code.Line("var s = call.Stack;");
        for (var i = 0; i < invoke.Parameters.Length; i++)
            code.Line(PushArgument(invoke.Parameters[i], $"p{i}"));
        code.Line($"call.Run({(invoke.ReturnsVoid ? "" : "results: 1")});");
        if (!invoke.ReturnsVoid)
            code.Line($"return call.Result<{invoke.ReturnType.InCode()}>();");
        code.Close();
        code.Close();

        code.Open("public static void Describe(global::Scripting.ScriptClassBuilder type)");
        var messageName = ScriptAttributes.NameInMessages(type);
        code.Line($"type.Begin(typeof({type.InCode()}), {Literal(messageName)});");
        code.Line($"type.Callback(\"{shape}\", &Invoke, static source => new Callback(source));");
        code.Close();
        code.Close();
        return code.ToString();
    }

    /// <summary>
    /// A params array of references is spread, so the script function gets its items as separate
    /// arguments; a params int[] arrives as one value.
    /// </summary>
    private static string PushArgument(IParameterSymbol parameter, string name) =>
        parameter.IsParams && parameter.Type is IArrayTypeSymbol { ElementType.IsReferenceType: true }
            ? $"call.Spread({name});"
            : ValueCode.Push(parameter.Type, name, 'v');
}
