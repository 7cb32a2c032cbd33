namespace Scripting.Reference;

/// <summary>Writes the script API as one file of Lua Language Server annotations.</summary>
internal sealed class ReferenceWriter
{
    private readonly ScriptSurface surface;
    private readonly CallbackTypes callbacks;
    private readonly DocComments comments;
    private readonly TextWriter output;
    private readonly List<ExposedType> exposed;
    private readonly LuaTypes types;
    private readonly HashSet<string> tables = [];

    public ReferenceWriter(ScriptSurface surface, CallbackTypes callbacks, DocComments comments, TextWriter output)
    {
        (this.surface, this.callbacks, this.comments, this.output) = (surface, callbacks, comments, output);
        // Where two classes have one name, scripts get the second.
        exposed = [.. surface.Types().Reverse().DistinctBy(type => type.Path ?? type.Symbol.InMessages())];
        types = new LuaTypes(exposed);
    }

    public void Write()
    {
        using (var handWritten = new StreamReader(typeof(ReferenceWriter).Assembly.GetManifestResourceStream("base.lua")!))
            output.Write(handWritten.ReadToEnd());

        var extensions = surface.Extensions().SelectMany(group => group.Members.Select(member => (group.Extended, member)))
            .ToLookup(pair => (ISymbol)pair.Extended, pair => pair.member, SymbolEqualityComparer.Default);
        foreach (var type in exposed.Where(type => type.Symbol.TypeKind != TypeKind.Delegate).OrderBy(type => types.ClassOf(type.Symbol), StringComparer.Ordinal))
        {
            output.WriteLine();
            if (type.Symbol.TypeKind == TypeKind.Enum)
                WriteEnum(type);
            else
                WriteClass(type, [.. type.Members, .. extensions[type.Symbol]]);
        }
        WriteDelegateConstructors(exposed.SelectMany(type => type.Members).Concat(extensions.SelectMany(members => members)));
    }

    private void WriteDelegateConstructors(IEnumerable<Member> members)
    {
        foreach (var type in exposed.Select(ITypeSymbol (type) => type.Symbol).Concat(members.SelectMany(member => TypesIn(member.Symbol))))
            callbacks.Add(type);
        output.WriteLine("\n-- Delegate constructors. A plain function will do wherever a delegate is wanted; these bind one to its first argument.\n");
        foreach (var (path, type) in callbacks.Found.Select(found => (surface.DelegatePath(found.Value), found.Value)).OrderBy(pair => pair.Item1, StringComparer.Ordinal))
        {
            DeclareModules(path);
            WriteTag($"return {types.Of(type.WithNullableAnnotation(NullableAnnotation.NotAnnotated))}", comments.Summary(type));
            output.WriteLine($"function {path}(f, owner) end\n");
        }
    }

    private static IEnumerable<ITypeSymbol> TypesIn(ISymbol member) => member switch
    {
        IMethodSymbol method => [method.ReturnType, .. method.Parameters.Select(parameter => parameter.Type)],
        IPropertySymbol property => [property.Type],
        IFieldSymbol field => [field.Type],
        IEventSymbol handler => [handler.Type],
        _ => [],
    };

    private void WriteEnum(ExposedType type)
    {
        var table = BeginTable(type);
        output.WriteLine($"---@enum {types.ClassOf(type.Symbol)}");
        output.WriteLine($"{table} = {{");
        foreach (var constant in type.Symbol.GetMembers().OfType<IFieldSymbol>().Where(field => field.HasConstantValue))
        {
            WriteComment(comments.Summary(constant), indent: "  ");
            output.WriteLine($"  {(LuaTypes.IsKeyword(constant.Name) ? $"[\"{constant.Name}\"]" : constant.Name)} = {constant.ConstantValue},");
        }
        output.WriteLine(type.Path is null ? "} end" : "}");
    }

    private void WriteClass(ExposedType type, List<Member> members)
    {
        var name = types.ClassOf(type.Symbol)!;
        var table = BeginTable(type);
        output.WriteLine($"---@class {name}{(types.ClassOf(type.Symbol.BaseType) is { } parent ? " : " + parent : "")}");
        foreach (var field in members.Where(member => !member.IsFunction).DistinctBy(member => member.Name))
            WriteField(field);
        output.WriteLine($"{table} = {{}}");
        foreach (var overloads in members.Where(member => member.IsFunction && !IsSynthesised(member.Symbol)).GroupBy(member => member.Name))
            WriteFunction(type.Path ?? "class", name, overloads.Key, [.. overloads.Select(member => new Overload((IMethodSymbol)member.Symbol))]);
        if (type.Path is null)
            output.WriteLine("end");
    }

    /// <summary>Declares the modules around a type, writes its comment, and returns the variable that its table is assigned to.</summary>
    private string BeginTable(ExposedType type)
    {
        if (type.Path is null)
            output.WriteLine("do");
        else
            DeclareModules(type.Path);
        WriteComment(comments.Summary(type.Symbol));
        if (type.IsOnDemand)
            WriteComment($"Exists after `require(\"{type.Path}\")`.");
        return type.Path ?? "local class";
    }

    private void DeclareModules(string path)
    {
        for (var dot = path.IndexOf('.'); dot >= 0; dot = path.IndexOf('.', dot + 1))
        {
            if (tables.Add(path[..dot]))
                output.WriteLine($"{path[..dot]} = {{}}\n");
        }
        tables.Add(path);
    }

    private void WriteField(Member field)
    {
        var (type, remark) = field.Symbol switch
        {
            IPropertySymbol property => (types.Of(property.Type), property.SetMethod?.DeclaredAccessibility == property.DeclaredAccessibility ? "" : "Read-only."),
            IFieldSymbol value => (types.Of(value.Type), value.IsReadOnly || value.IsConst ? "Read-only." : ""),
            IEventSymbol handler => ("Event", $"Handlers: `{types.Of(handler.Type.WithNullableAnnotation(NullableAnnotation.NotAnnotated))}`."),
            IMethodSymbol accessor => (types.Of(accessor.ReturnsVoid ? accessor.Parameters[1].Type : accessor.ReturnType), ""),
            _ => throw new InvalidOperationException($"{field.Symbol} is no variable."),
        };
        var isStatic = field.Symbol is { IsStatic: true } and not IMethodSymbol;
        WriteTag($"field {field.Name} {type}", string.Join(' ', new[] { comments.Summary(field.Symbol), isStatic ? "Static." : "", remark }.Where(text => text != "")));
    }

    private void WriteFunction(string table, string className, string name, Overload[] overloads)
    {
        var first = overloads[0];
        var inputs = Inputs(first);
        output.WriteLine();
        WriteComment(overloads.Select(overload => comments.Summary(overload.Method)).FirstOrDefault(static text => text != "") ?? "");
        // Who asks for a class gets one of its objects.
        var isGeneric = inputs.Any(parameter => parameter.Type.Name == nameof(Type)) && first.Result?.Name is "Component" or "EngineObject";
        string Specific(string type) => isGeneric ? type.Replace("table", "T").Replace($"Engine.{first.Result!.Name}", "T") : type;
        if (isGeneric)
            output.WriteLine("---@generic T");
        foreach (var parameter in inputs)
            WriteTag($"param {LuaTypes.NameOf(parameter)}{(parameter.IsOptional ? "?" : "")} {Specific(types.Accepted(parameter))}", comments.Parameter(parameter));
        if (first.Result is not null)
            WriteTag($"return {Specific(types.Of(first.Result))}", comments.Returns(first.Method));
        foreach (var parameter in first.Parameters.Where(parameter => parameter.RefKind is RefKind.Out or RefKind.Ref))
            WriteTag($"return {types.Of(parameter.Type)} {LuaTypes.NameOf(parameter)}", comments.Parameter(parameter));
        foreach (var other in overloads.Skip(1))
            output.WriteLine($"---@overload {types.Function(Inputs(other), other.Results, other.HasSelf ? className : null)}");
        output.WriteLine($"function {table}{(first.HasSelf ? ':' : '.')}{name}({string.Join(", ", inputs.Select(LuaTypes.NameOf))}) end");
    }

    /// <summary>The methods that the compiler gives a record aren't bound, but in metadata they look like any other.</summary>
    private static bool IsSynthesised(ISymbol method) => method.GetAttributes().Any(attribute => attribute.AttributeClass?.Name == "CompilerGeneratedAttribute");

    /// <summary>The parameters that a script passes: all but the trailing out parameters.</summary>
    private static IParameterSymbol[] Inputs(Overload overload) =>
        overload.Parameters[..(Array.FindLastIndex(overload.Parameters, parameter => parameter.RefKind != RefKind.Out) + 1)];

    private void WriteTag(string tag, string description) => output.WriteLine($"---@{tag}{(description == "" ? "" : " # " + description)}");

    private void WriteComment(string text, string indent = "")
    {
        if (text != "")
            output.WriteLine($"{indent}---{text}");
    }
}
