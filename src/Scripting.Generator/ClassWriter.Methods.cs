using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Scripting.Generator;

// Functions, with all their variants.
internal sealed partial class ClassWriter
{
    /// <summary>One way to call a function: what it is called on, and its parameters.</summary>
    private sealed class Variant
    {
        public Variant(IMethodSymbol method)
        {
            Method = method;
            var isConstructor = method.MethodKind == MethodKind.Constructor;
            HasSelf = method.IsExtensionMethod || (!method.IsStatic && !isConstructor);
            Parameters = [.. method.Parameters.Skip(method.IsExtensionMethod ? 1 : 0)];
            Result = isConstructor ? method.ContainingType : method.ReturnsVoid ? null : method.ReturnType;
            Results = [.. (Result is null ? [] : new[] { Result }).Concat(
                method.Parameters.Where(parameter => parameter.RefKind is RefKind.Out or RefKind.Ref).Select(parameter => parameter.Type))];
        }

        public IMethodSymbol Method { get; }

        public bool HasSelf { get; }

        public IParameterSymbol[] Parameters { get; }

        public ITypeSymbol? Result { get; }

        /// <summary>The result and after it the output parameters.</summary>
        public ITypeSymbol[] Results { get; }

        public int First => HasSelf ? 2 : 1;

        public bool TakesRest => Parameters.LastOrDefault()?.IsParams == true;

        public int Most => First - 1 + Parameters.Length;

        /// <summary>Optional parameters may be left out, and so may the places of outputs at the end.</summary>
        public int Least => Most - Enumerable.Reverse(Parameters).TakeWhile(p => p.IsOptional || p.IsParams || p.RefKind == RefKind.Out).Count();
    }

    private void WriteMethod(string name, IReadOnlyList<IMethodSymbol> methods)
    {
        var variants = methods.Select(method => new Variant(method)).ToArray();
        foreach (var parameter in methods.SelectMany(method => method.Parameters.Select(p => p.Type).Append(method.ReturnType)))
            callbacks.Add(parameter);

        // Variants that return different things leave complete values, and as many of them as the longest.
        var shape = Shape(variants[0]);
        if (variants.Any(variant => Shape(variant) != shape))
            shape = new string('v', variants.Max(variant => variant.Results.Length));

        var id = "Call_" + Names.AsIdentifier(name);
        var hasSelf = variants.All(variant => variant.HasSelf);
        code.Open($"private static int {id}{Signature}");
        if (hasSelf)
            WriteSelf();
        if (variants.Length == 1)
        {
            code.Line($"if ({WrongCount(variants[0])}) throw s.NoVariant();");
            WriteCall(variants[0], shape);
        }
        else
        {
            foreach (var variant in variants)
            {
                code.Open($"if ({string.Join(" && ", Conditions(variant, hasSelf))})");
                if (variant.HasSelf && !hasSelf)
                    WriteSelf();
                WriteCall(variant, shape);
                code.Close();
            }
            code.Line("throw s.NoVariant();");
        }
        code.Close();
        description.Add($"type.{(hasSelf ? "" : "Static")}Method({Literal(name)}, \"{shape}\", &{id});");
    }

    private void WriteCall(Variant variant, string shape)
    {
        var arguments = variant.Parameters.Select((parameter, i) => Argument(parameter, variant.First + i)).ToList();
        var method = variant.Method;
        var target = method.IsStatic || method.MethodKind == MethodKind.Constructor ? method.ContainingType.InCode() : "self";
        if (method.IsExtensionMethod)
            arguments.Insert(0, "self");
        for (var i = 0; i < variant.Parameters.Length; i++)
        {
            if (variant.Parameters[i].RefKind == RefKind.Ref)
                code.Line($"var p{variant.First + i} = {ReadArgument(variant.Parameters[i], variant.First + i)};");
        }
        var call = method.MethodKind == MethodKind.Constructor
            ? $"new {target}({string.Join(", ", arguments)})"
            : $"{target}.{method.Name}({string.Join(", ", arguments)})";
        code.Line($"{(variant.Result is null ? "" : "var result = ")}{call};");

        var values = (variant.Result is null ? [] : new[] { "result" }).Concat(variant.Parameters
            .Select((parameter, i) => (parameter, value: "p" + (variant.First + i)))
            .Where(pair => pair.parameter.RefKind is RefKind.Out or RefKind.Ref).Select(pair => pair.value)).ToArray();
        for (var i = 0; i < values.Length; i++)
            code.Line(ValueCode.Push(variant.Results[i], values[i], shape[i]));
        if (values.Length < shape.Length)
            code.Line($"s.PushNils({shape.Length - values.Length});");
        code.Line($"return {shape.Sum(Places)};");
    }

    private static string Argument(IParameterSymbol parameter, int place) => parameter.RefKind switch
    {
        RefKind.Out => $"out var p{place}",
        RefKind.Ref => $"ref p{place}",
        _ => ReadArgument(parameter, place),
    };

    private static string ReadArgument(IParameterSymbol parameter, int place)
    {
        if (parameter.IsParams)
            return $"s.Rest<{RestItem(parameter).InCode()}>({place})";
        var read = ValueCode.Read(parameter.Type, place.ToString());
        return parameter.IsOptional ? $"s.IsNothing({place}) ? {Default(parameter)} : {read}" : read;
    }

    private static IEnumerable<string> Conditions(Variant variant, bool hasSelf)
    {
        yield return $"!({WrongCount(variant)})";
        if (variant.HasSelf && !hasSelf)
            yield return ValueCode.Fits(variant.Method.IsExtensionMethod ? variant.Method.Parameters[0].Type : variant.Method.ContainingType, "1");
        for (var i = 0; i < variant.Parameters.Length; i++)
        {
            var parameter = variant.Parameters[i];
            var place = variant.First + i;
            if (parameter.IsParams)
                yield return $"s.RestFits<{RestItem(parameter).InCode()}>({place})";
            else if (parameter.IsOptional)
                yield return $"(s.IsNothing({place}) || {ValueCode.Fits(parameter.Type, place.ToString())})";
            else if (parameter.RefKind != RefKind.Out)
                yield return ValueCode.Fits(parameter.Type, place.ToString());
        }
    }

    private static string WrongCount(Variant variant) => variant.TakesRest
        ? $"s.Count < {variant.Least}"
        : variant.Least == variant.Most ? $"s.Count != {variant.Most}" : $"s.Count < {variant.Least} || s.Count > {variant.Most}";

    private static string Shape(Variant variant) => string.Concat(variant.Results.Select(ValueCode.Shape));

    private static ITypeSymbol RestItem(IParameterSymbol parameter) => parameter.Type is IArrayTypeSymbol array
        ? array.ElementType
        : ((INamedTypeSymbol)parameter.Type).TypeArguments[0];

    private static string Default(IParameterSymbol parameter)
    {
        var type = parameter.Type.InCode();
        return !parameter.HasExplicitDefaultValue || parameter.ExplicitDefaultValue is not { } value
            ? $"default({type})"
            : value switch
            {
                float number => Constant("float", number, "f"),
                double number => Constant("double", number, "d"),
                _ => $"({type})({SymbolDisplay.FormatPrimitive(value, quoteStrings: true, useHexadecimalNumbers: false)})",
            };
    }

    private static string Constant(string type, double value, string suffix) =>
        double.IsNaN(value) ? $"{type}.NaN"
        : double.IsPositiveInfinity(value) ? $"{type}.PositiveInfinity"
        : double.IsNegativeInfinity(value) ? $"{type}.NegativeInfinity"
        : value.ToString("R", CultureInfo.InvariantCulture) + suffix;
}
