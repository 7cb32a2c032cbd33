namespace Scripting.Reference;

/// <summary>Translates C# types and parameter names into what annotations call them.</summary>
internal sealed class LuaTypes(IEnumerable<ExposedType> exposed)
{
    private static readonly HashSet<string> Keywords =
        [.. "and break do else elseif end false for function goto if in local nil not or repeat return then true until while".Split(' ')];

    private readonly Dictionary<ISymbol, string> classes = exposed.Where(type => type.Symbol.TypeKind != TypeKind.Delegate)
        .DistinctBy(type => type.Symbol, SymbolEqualityComparer.Default)
        .ToDictionary(type => (ISymbol)type.Symbol, type => type.Path ?? type.Symbol.InMessages(), SymbolEqualityComparer.Default);

    public static string NameOf(IParameterSymbol parameter) =>
        parameter.IsParams ? "..." : Keywords.Contains(parameter.Name) ? parameter.Name + "_" : parameter.Name;

    public static bool IsKeyword(string name) => Keywords.Contains(name);

    /// <summary>The class of a type's objects: its own, or that of the nearest base type that has one.</summary>
    public string? ClassOf(ITypeSymbol? type) => type is null ? null : classes.GetValueOrDefault(type) ?? ClassOf(type.BaseType);

    /// <summary>The type of a value that a script passes in; a Lua table may stand for a collection.</summary>
    public string Accepted(ITypeSymbol type) => ValueCode.ItemOf(type) is { } item && !ValueCode.IsBytes(type) ? $"{Grouped(Of(item))}[]|{Of(type)}" : Of(type);

    public string Accepted(IParameterSymbol parameter) => parameter.IsParams ? Of(ValueCode.ItemOf(parameter.Type)!) : Accepted(parameter.Type);

    public string Of(ITypeSymbol type)
    {
        if (type is INamedTypeSymbol { OriginalDefinition.SpecialType: SpecialType.System_Nullable_T } nullable)
            return Of(nullable.TypeArguments[0]) + "?";
        var name = WithoutNil(type);
        return type.NullableAnnotation == NullableAnnotation.Annotated && name != "any" ? Grouped(name) + "?" : name;
    }

    /// <summary>A method or a delegate as a function type.</summary>
    public string Function(IEnumerable<IParameterSymbol> parameters, IEnumerable<ITypeSymbol> results, string? self = null)
    {
        var inputs = parameters.Select(parameter => $"{NameOf(parameter)}{(parameter.IsOptional ? "?" : "")}: {Grouped(Accepted(parameter))}");
        var outputs = string.Join(", ", results.Select(result => Grouped(Of(result))));
        return $"fun({string.Join(", ", self is null ? inputs : inputs.Prepend($"self: {self}"))}){(outputs == "" ? "" : ": " + outputs)}";
    }

    private string WithoutNil(ITypeSymbol type) => type switch
    {
        { SpecialType: SpecialType.System_Boolean } => "boolean",
        { SpecialType: SpecialType.System_String or SpecialType.System_Char } => "string",
        { SpecialType: SpecialType.System_Single or SpecialType.System_Double } => "number",
        { SpecialType: > SpecialType.System_Char and <= SpecialType.System_UInt64 } => "integer",
        _ when ValueCode.IsBytes(type) => "string",
        _ when ValueCode.Shape(type) != 'v' => type.Name,
        INamedTypeSymbol { DelegateInvokeMethod: { } invoke } => Function(invoke.Parameters, invoke.ReturnsVoid ? [] : [invoke.ReturnType]),
        _ when ValueCode.ItemOf(type) is { } item => $"List<{Of(item)}>",
        INamedTypeSymbol { Name: "Dictionary" or "IDictionary" or "IReadOnlyDictionary", TypeArguments: [var key, var value] } => $"table<{Of(key)}, {Of(value)}>",
        { Name: "ScriptFunction" } => "function",
        { Name: "ScriptTable" or "Type" } => "table",
        _ => ClassOf(type) ?? (type.TypeKind == TypeKind.Enum ? "integer" : "any"),
    };

    private static string Grouped(string name) => name.StartsWith("fun(", StringComparison.Ordinal) ? $"({name})" : name;
}
