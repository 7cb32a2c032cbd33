using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>Writes the class that describes a type to scripts, with a function for everything they can call.</summary>
internal sealed partial class ClassWriter(INamedTypeSymbol type, CallbackTypes callbacks)
{
    private const string Signature = "(global::Scripting.ScriptStack s)";

    private readonly CodeWriter code = new();
    private readonly List<string> description = [];

    /// <summary>The name of the written class.</summary>
    public string Name { get; init; } = "";

    /// <summary>Writes a type with its members.</summary>
    public string WriteType(IReadOnlyList<Member> members)
    {
        var messageName = ScriptAttributes.NameInMessages(type);
        description.Add($"type.Begin(typeof({type.InCode()}), {Literal(messageName)});");
        if (type.TypeKind == TypeKind.Enum)
            DescribeEnum();
        return Write(members);
    }

    /// <summary>Writes the given members of a type; extension methods use this directly.</summary>
    public string Write(IReadOnlyList<Member> members)
    {
        code.Open($"internal static unsafe class {Name}");
        foreach (var function in members.Where(member => member.IsFunction).GroupBy(member => member.Name))
            WriteMethod(function.Key, [.. function.Select(member => (IMethodSymbol)member.Symbol)]);
        foreach (var member in members.Where(member => !member.IsFunction))
        {
            switch (member.Symbol)
            {
                case IMethodSymbol method:
                    WriteExtensionVariable(member.Name, method);
                    break;
                case IPropertySymbol property:
                    WriteVariable(member.Name, property, property.Type, property.GetMethod is not null, IsWritable(property));
                    break;
                case IFieldSymbol { HasConstantValue: true } constant when IsNumber(constant.Type):
                    description.Add($"type.Constant({Literal(member.Name)}, (double){type.InCode()}.{constant.Name});");
                    break;
                case IFieldSymbol field:
                    WriteVariable(member.Name, field, field.Type, true, !field.IsReadOnly && !field.IsConst);
                    break;
                case IEventSymbol handler:
                    WriteEvent(member.Name, handler);
                    break;
            }
        }
        code.Open("public static void Describe(global::Scripting.ScriptClassBuilder type)");
        description.ForEach(code.Line);
        code.Close();
        code.Close();
        return code.ToString();
    }

    /// <summary>Writes the binding of an extension method that acts as a property getter or setter.</summary>
    private void WriteExtensionVariable(string name, IMethodSymbol method)
    {
        var isWriter = method.Parameters.Length == 2;
        var valueType = isWriter ? method.Parameters[1].Type : method.ReturnType;
        var verb = isWriter ? "Set" : "Get";
        var id = $"{verb}_{Names.AsIdentifier(name)}";
        var call = $"{method.ContainingType.InCode()}.{method.Name}(self";
        callbacks.Add(valueType);
        code.Open($"private static int {id}{Signature}");
        WriteSelf();
        code.Line(isWriter ? $"{call}, {ValueCode.ReadRequired(method.Parameters[1], valueType, "2")});" : ValueCode.Push(valueType, call + ")", 'v'));
        code.Line($"return {(isWriter ? 0 : 1)};");
        code.Close();
        description.Add($"type.{verb}({Literal(name)}, \"v\", &{id});");
    }

    private void DescribeEnum()
    {
        description.Add("type.Enum();");
        foreach (var constant in type.GetMembers().OfType<IFieldSymbol>().Where(field => field.HasConstantValue))
            description.Add($"type.Constant({Literal(constant.Name)}, (double){type.InCode()}.{constant.Name});");
    }

    private void WriteVariable(string name, ISymbol symbol, ITypeSymbol valueType, bool isReadable, bool isWritable)
    {
        callbacks.Add(valueType);
        var id = Names.AsIdentifier(name);
        var kind = symbol.IsStatic ? "Static" : "";
        var target = symbol.IsStatic ? symbol.ContainingType.InCode() : "self";
        var shape = ValueCode.Shape(valueType);
        if (isReadable)
        {
            code.Open($"private static int Get_{id}{Signature}");
            if (!symbol.IsStatic)
                WriteSelf();
            if (symbol.FindAttribute("OverridableAttribute") is { } overridable)
                code.Line($"{symbol.ContainingType.InCode()}.{overridable.Named<string>("State") ?? symbol.Name + "State"}.NoteReading({(symbol.IsStatic ? "" : target)});");
            code.Line(ValueCode.Push(valueType, $"{target}.{symbol.Name}", shape));
            code.Line($"return {SlotCount(shape)};");
            code.Close();
            description.Add($"type.{kind}Get({Literal(name)}, \"{shape}\", &Get_{id});");
        }
        if (isWritable)
        {
            code.Open($"private static int Set_{id}{Signature}");
            if (!symbol.IsStatic)
                WriteSelf();
            var index = symbol.IsStatic ? "1" : "2";
            code.Line($"{target}.{symbol.Name} = {(shape is 'v' or 'i' or 'u' ? ValueCode.ReadRequired(symbol, valueType, index) : ValueCode.ReadParts(symbol, valueType, index))};");
            code.Line("return 0;");
            code.Close();
            description.Add($"type.{kind}Set({Literal(name)}, \"{shape}\", &Set_{id});");
        }
    }

    private void WriteEvent(string name, IEventSymbol handler)
    {
        callbacks.Add(handler.Type);
        var id = Names.AsIdentifier(name);
        var target = handler.IsStatic ? handler.ContainingType.InCode() : "self";
        foreach (var (verb, sign, note) in new[] { ("Add", "+=", "Added"), ("Remove", "-=", "Removed") })
        {
            code.Open($"private static int {verb}_{id}{Signature}");
            if (!handler.IsStatic)
                WriteSelf();
            // Removing nil removes nothing, as in C#.
            var index = handler.IsStatic ? "1" : "2";
            var value = ValueCode.Read(handler.Type, index);
            code.Line($"var handler = {value}{(sign == "+=" ? $" ?? throw s.Missing({index}, \"function\")" : "")};");
            code.Line($"{target}.{handler.Name} {sign} handler;");
            if (handler.IsStatic)
                code.Line($"s.{note}(handler, &Unsubscribe_{id});");
            code.Line("return 0;");
            code.Close();
        }
        if (handler.IsStatic)
            code.Line($"private static void Unsubscribe_{id}(global::System.Delegate handler) => {target}.{handler.Name} -= ({handler.Type.InCode()})handler;");
        description.Add($"type.{(handler.IsStatic ? "Static" : "")}Event({Literal(name)}, &Add_{id}, &Remove_{id});");
    }

    /// <summary>Writes the code that reads and checks the receiver of a call.</summary>
    private void WriteSelf()
    {
        if (type.IsValueType)
        {
            code.Line($"ref var self = ref s.Self<{type.InCode()}>();");
            return;
        }
        code.Line($"var self = s.Object(1) as {type.InCode()};");
        code.Line($"if (self is null{(ValueCode.IsEngineObject(type) ? " || self.IsDestroyed" : "")}) throw s.InvalidSelf();");
    }

    private static bool IsWritable(IPropertySymbol property) =>
        property.SetMethod is { IsInitOnly: false } set && set.DeclaredAccessibility == property.DeclaredAccessibility;

    private static bool IsNumber(ITypeSymbol type) =>
        type.TypeKind == TypeKind.Enum || type.SpecialType is >= SpecialType.System_SByte and <= SpecialType.System_Double;

    private static int SlotCount(char shape) => shape switch
    {
        'v' => 1,
        'i' or 'u' or '2' => 2,
        '3' => 3,
        _ => 4,
    };

    private static string Literal(string text) => Microsoft.CodeAnalysis.CSharp.SymbolDisplay.FormatLiteral(text, quote: true);
}
