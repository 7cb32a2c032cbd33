/*
 * Writes one static C# function for a script function's name, shared by its overloads, and the
 * line that registers it. WriteMethod settles the shape of the results, then emits either a count
 * test and one call, or a guarded block per overload. WriteCall fills in the call: read the
 * arguments, call, write back, push the results, return the slot count. Text goes to code in the
 * order of these steps, while description gathers the registrations and callbacks the delegate
 * types met on the way.
 */
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Scripting.Generator;

// Functions, with all their overloads.
internal sealed partial class ClassWriter
{
    private void WriteMethod(string name, IReadOnlyList<IMethodSymbol> methods)
    {
        var overloads = methods.Select(method => new Overload(method)).ToArray();
        foreach (var parameter in methods.SelectMany(method => method.Parameters.Select(p => p.Type).Append(method.ReturnType)))
            callbacks.Add(parameter);

        // Overloads that return different things leave complete values, and as many of them as the longest.
        var shape = Shape(overloads[0]);
        // With one overload that returns nothing and one with a result and an out parameter, the
        // shape is "vv", and the first overload pushes two nils.
        if (overloads.Any(overload => Shape(overload) != shape))
            shape = new string('v', overloads.Max(overload => overload.Results.Length));

        var id = "Call_" + Names.AsIdentifier(name);
        // If only some overloads have a self, the function is registered as static, and those
        // overloads check and read self from index 1 themselves.
        var hasSelf = overloads.All(overload => overload.HasSelf);
        code.Open($"private static int {id}{Signature}");
        if (hasSelf)
            WriteSelf();
        if (overloads.Length == 1)
        {
            code.Line($"if ({WrongCount(overloads[0])}) throw s.NoOverload({Signatures(overloads)});");
            WriteCall(overloads[0], shape);
        }
        else
        {
            // The first overload that fits wins, so the order of the list decides between
            // overloads that accept the same arguments. Each block ends in a return, and its
            // braces let the blocks reuse names such as result and p2.
            foreach (var overload in overloads)
            {
                code.Open($"if ({string.Join(" && ", Conditions(overload, hasSelf))})");
                if (overload.HasSelf && !hasSelf)
                    WriteSelf();
                WriteCall(overload, shape);
                code.Close();
            }
            code.Line($"throw s.NoOverload({Signatures(overloads)});");
        }
        code.Close();
        description.Add($"type.{(hasSelf ? "" : "Static")}Method({Literal(name)}, \"{shape}\", &{id});");
    }

    private void WriteCall(Overload overload, string shape)
    {
        var arguments = overload.Parameters.Select((parameter, i) => Argument(parameter, overload.First + i)).ToList();
        var method = overload.Method;
        var target = method.IsStatic || method.MethodKind == MethodKind.Constructor ? method.ContainingType.InCode() : "self";
        // An extension method is static, so it is called on its containing type with self as first
        // argument. overload.Parameters leaves the receiver out.
        if (method.IsExtensionMethod)
            arguments.Insert(0, "self");
        for (var i = 0; i < overload.Parameters.Length; i++)
        {
            // These need a variable before the call: ref has to point at one, and a filled
            // argument is used again afterwards. They are thus read before the arguments that
            // stand inside the call.
            if (overload.Parameters[i].RefKind == RefKind.Ref || ValueCode.IsFilled(overload.Parameters[i]))
                code.Line($"var p{overload.First + i} = {ReadArgument(overload.Parameters[i], overload.First + i)};");
        }
        var call = method.MethodKind == MethodKind.Constructor
            ? $"new {target}({string.Join(", ", arguments)})"
            : $"{target}.{method.Name}({string.Join(", ", arguments)})";
        code.Line($"{(overload.Result is null ? "" : "var result = ")}{call};");
        for (var i = 0; i < overload.Parameters.Length; i++)
        {
            if (ValueCode.IsFilled(overload.Parameters[i]))
                code.Line($"s.WriteBack({overload.First + i}, p{overload.First + i});");
        }

        // The order must match overload.Results: the return value, then out and ref parameters as
        // declared. For bool TryGet(string key, out int value) with First at 1, that is result,
        // p2.
        var values = (overload.Result is null ? [] : new[] { "result" }).Concat(overload.Parameters
            .Select((parameter, i) => (parameter, value: "p" + (overload.First + i)))
            .Where(pair => pair.parameter.RefKind is RefKind.Out or RefKind.Ref).Select(pair => pair.value)).ToArray();
        // Uses the shared shape, not the overload's own, because the registration promises that
        // one to the scripts.
        for (var i = 0; i < values.Length; i++)
            code.Line(ValueCode.Push(overload.Results[i], values[i], shape[i]));
        if (values.Length < shape.Length)
            code.Line($"s.PushNils({shape.Length - values.Length});");
        // Counts the slots of the whole shape, padding included.
        code.Line($"return {shape.Sum(SlotCount)};");
    }

    private static string Argument(IParameterSymbol parameter, int index) => parameter.RefKind switch
    {
        RefKind.Out => $"out var p{index}",
        RefKind.Ref => $"ref p{index}",
        _ when ValueCode.IsFilled(parameter) => $"p{index}",
        _ => ReadArgument(parameter, index),
    };

    /// <summary>
    /// A params parameter takes everything from its index on. For an optional one, nil selects the
    /// C# default, which is written into the generated code as a constant.
    /// </summary>
    private static string ReadArgument(IParameterSymbol parameter, int index)
    {
        if (parameter.IsParams)
            return $"s.Rest<{ValueCode.ItemOf(parameter.Type)!.InCode()}>({index})";
        return parameter.IsOptional
            ? $"s.IsNull({index}) ? {Default(parameter)} : {ValueCode.ReadRequired(parameter, parameter.Type, index.ToString())}"
            : ValueCode.ReadRequired(parameter, parameter.Type, index.ToString());
    }

    /// <summary>What the overloads take, for messages.</summary>
    private static string Signatures(IEnumerable<Overload> overloads) => Literal(string.Join(" or ", overloads.Select(overload =>
        $"({string.Join(", ", overload.Parameters.Select(parameter => parameter.IsParams
            ? ValueCode.ItemOf(parameter.Type)!.InScripts() + "..."
            : parameter.Type.InScripts() + (ValueCode.MayBeOmitted(parameter) ? "?" : "")))})")));

    private static IEnumerable<string> Conditions(Overload overload, bool hasSelf)
    {
        // Comes first, as the conditions are joined with && and the tests by index should run only
        // once the count fits. The parentheses are needed because WrongCount may contain ||.
        yield return $"!({WrongCount(overload)})";
        if (overload.HasSelf && !hasSelf)
            yield return ValueCode.Fits(overload.Method.IsExtensionMethod ? overload.Method.Parameters[0].Type : overload.Method.ContainingType, "1");
        for (var i = 0; i < overload.Parameters.Length; i++)
        {
            var parameter = overload.Parameters[i];
            var index = overload.First + i;
            if (parameter.IsParams)
                yield return $"s.RestFits<{ValueCode.ItemOf(parameter.Type)!.InCode()}>({index})";
            else if (parameter.IsOptional)
                yield return $"(s.IsNull({index}) || {ValueCode.Fits(parameter.Type, index.ToString())})";
            else if (parameter.RefKind != RefKind.Out)
                yield return (ValueCode.IsRequired(parameter, parameter.Type) ? $"!s.IsNull({index}) && " : "") + ValueCode.Fits(parameter.Type, index.ToString());
        }
    }

    /// <summary>
    /// A minimum of 1 and a maximum of 3 give "s.Count &lt; 1 || s.Count &gt; 3", two and two give
    /// "s.Count != 2". With a params parameter there is no upper limit.
    /// </summary>
    private static string WrongCount(Overload overload) => overload.TakesRest
        ? $"s.Count < {overload.MinArguments}"
        : overload.MinArguments == overload.MaxArguments ? $"s.Count != {overload.MaxArguments}" : $"s.Count < {overload.MinArguments} || s.Count > {overload.MaxArguments}";

    /// <summary>
    /// WriteCall looks up shape[i] for result i, so each result must yield one character. No
    /// results give an empty string.
    /// </summary>
    private static string Shape(Overload overload) => string.Concat(overload.Results.Select(ValueCode.Shape));

    private static string Default(IParameterSymbol parameter)
    {
        var type = parameter.Type.InCode();
        // HasExplicitDefaultValue is asked first, because ExplicitDefaultValue throws without one.
        // Enum defaults arrive as plain integers and need the cast, and the parentheses keep a
        // negative number from being parsed as a subtraction.
        return !parameter.HasExplicitDefaultValue || parameter.ExplicitDefaultValue is not { } value
            ? $"default({type})"
            : value switch
            {
                float number => Constant("float", number, "f"),
                double number => Constant("double", number, "d"),
                _ => $"({type})({SymbolDisplay.FormatPrimitive(value, quoteStrings: true, useHexadecimalNumbers: false)})",
            };
    }

    /// <summary>
    /// NaN and the infinities have no literals. A float arrives widened, so 0.1f becomes
    /// 0.10000000149011612f, which compiles to the same float. The invariant culture keeps a
    /// decimal comma out of the code.
    /// </summary>
    private static string Constant(string type, double value, string suffix) =>
        double.IsNaN(value) ? $"{type}.NaN"
        : double.IsPositiveInfinity(value) ? $"{type}.PositiveInfinity"
        : double.IsNegativeInfinity(value) ? $"{type}.NegativeInfinity"
        : value.ToString("R", CultureInfo.InvariantCulture) + suffix;
}
