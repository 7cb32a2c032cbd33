using System.Reflection;
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Scripting.Reference;

/// <summary>The compiled XML doc comments of some assemblies, as single lines of Markdown.</summary>
internal sealed partial class DocComments(IEnumerable<string> files)
{
    private readonly Dictionary<string, XElement> byId = files.SelectMany(file => XDocument.Load(file).Descendants("member"))
        .DistinctBy(member => (string)member.Attribute("name")!).ToDictionary(member => (string)member.Attribute("name")!);

    public string Summary(ISymbol symbol) => Flatten(Find(symbol)?.Element("summary"));

    public string Summary(MemberInfo member) => Flatten(Find(IdOf(member))?.Element("summary"));

    public string Returns(IMethodSymbol method) => Flatten(Find(method)?.Element("returns"));

    public string Parameter(IParameterSymbol parameter) =>
        Flatten(Find(parameter.ContainingSymbol)?.Elements("param").FirstOrDefault(param => (string?)param.Attribute("name") == parameter.Name));

    private static string IdOf(MemberInfo member) => member switch
    {
        Type type => $"T:{NameOf(type)}",
        FieldInfo => $"F:{NameOf(member.DeclaringType!)}.{member.Name}",
        _ => $"P:{NameOf(member.DeclaringType!)}.{member.Name}",
    };

    private static string NameOf(Type type) => (type.IsGenericType ? type.GetGenericTypeDefinition() : type).FullName!.Replace('+', '.');

    private XElement? Find(ISymbol symbol) => Find(symbol.OriginalDefinition.GetDocumentationCommentId() ?? "");

    private XElement? Find(string id)
    {
        var comment = byId.GetValueOrDefault(id);
        return comment?.Element("inheritdoc")?.Attribute("cref") is { } source ? byId.GetValueOrDefault(source.Value) : comment;
    }

    private static string Flatten(XElement? element) =>
        element is null ? "" : Whitespace().Replace(string.Concat(element.Nodes().Select(Markdown)), " ").Trim();

    private static string Markdown(XNode node) => node switch
    {
        XText text => text.Value,
        XElement { Name.LocalName: "c" } code => $"`{code.Value}`",
        XElement { IsEmpty: true, FirstAttribute: { } target } => $"`{SimpleName(target.Value)}`",
        XElement element => Flatten(element),
        _ => "",
    };

    /// <summary>Shortens an id such as <c>M:Engine.Camera.Render(System.Int32)</c> to <c>Render</c>.</summary>
    private static string SimpleName(string id) => id.Split('(', '`')[0].Split('.', ':')[^1];

    [GeneratedRegex(@"\s+")]
    private static partial Regex Whitespace();
}
