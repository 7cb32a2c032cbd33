using System.Reflection;
using Engine;

namespace Scripting.Reference;

/// <summary>Writes the page of all classes that a scene, prefab or data asset can name, with their saved fields.</summary>
internal sealed class ComponentReference(Type[] allTypes, SourceFiles sources, ScriptNames scriptNames, DocComments comments, TextWriter output)
{
    private const string Introduction = """
        # Components and data assets

        <!-- Don't edit: tools/script-reference writes this file from the classes and their doc comments. -->

        Every class that a file can name, spelled as in files, with its saved fields. [data-files.md](data-files.md) says how values are
        written, and the subsystems' pages what a class needs around it. Defaults are left out where they are zero, false or empty, and
        for curves, gradients, lists and assets. Nearly all components also have `enabled`. "Scripts:" is what scripts call a class,
        as in `object:GetComponent(Engine.UI.Button)`.

        | kind | is written |
        |---|---|
        | component | as a key of an object in a scene or prefab: `"Light": { "intensity": 2 }` |
        | data asset | as an `.asset` file: `{ "class": "VolumeProfile" }` |
        | volume component, state behaviour, other subclass | in a list of its owner, with its `"class"` |
        | base class | not at all: its subclasses have its fields |

        """;

    /// <summary>The classes that all others of a kind derive from, with the name of that kind.</summary>
    private static readonly (Type Root, string Kind)[] Kinds =
        [(typeof(Component), "component"), (typeof(DataAsset), "data asset"), (typeof(VolumeComponent), "volume component")];

    private readonly HashSet<Type> described = [];
    private readonly Queue<Type> fieldTypes = new();

    public void Write()
    {
        output.WriteLine(Introduction);
        var classes = allTypes.Where(static type => type.IsVisible && Array.Exists(Kinds, kind => type.IsSubclassOf(kind.Root))).ToArray();
        described.UnionWith(classes);
        var subsystems = classes.GroupBy(sources.SubsystemOf).OrderBy(static subsystem => subsystem.Key, StringComparer.Ordinal).ToArray();
        output.WriteLine(string.Join(" · ", subsystems.Select(static subsystem => $"[{subsystem.Key}](#{subsystem.Key.Replace("/", "").ToLowerInvariant()})")));
        foreach (var subsystem in subsystems)
        {
            output.WriteLine($"\n## {subsystem.Key}");
            foreach (var type in subsystem.OrderBy(SavedValues.NameOf, StringComparer.Ordinal))
            {
                Describe(type);
                // An enumeration or a nested object follows the first class that has it.
                while (fieldTypes.TryDequeue(out var fieldType))
                    Describe(fieldType);
            }
        }
    }

    private void Describe(Type type)
    {
        if (type.IsEnum)
        {
            var flags = type.IsDefined(typeof(FlagsAttribute)) ? "any" : "one";
            var name = scriptNames.Of(type) is { } path ? $" (scripts: `{path}`)" : "";
            output.WriteLine($"\n*{SavedValues.NameOf(type)}*{name} is {flags} of {string.Join(", ", Enum.GetNames(type))}.");
            return;
        }
        var kind = type.IsAbstract ? "base class" : Array.Find(Kinds, kind => type.IsSubclassOf(kind.Root)).Kind;
        var title = kind is null ? $"*{SavedValues.NameOf(type)}*" : $"**`{SavedValues.NameOf(type)}`**";
        var baseType = DescribedBaseOf(type);
        string?[] traits =
        [
            kind,
            baseType is null || baseType == typeof(Behaviour) ? null : $"has the fields of `{SavedValues.NameOf(baseType)}`",
            .. type.GetCustomAttributes<RequiresAttribute>().Select(static required => $"adds `{SavedValues.NameOf(required.Type)}`"),
            scriptNames.Of(type) is { } scriptName ? $"scripts: `{scriptName}`" : kind is null ? null : "not for scripts",
        ];
        var remarks = string.Join("; ", traits.OfType<string>());
        var source = kind is null ? "" : $" [Source](../src/{sources.Of(type)})";
        output.WriteLine($"\n{title}{(remarks.Length > 0 ? $" ({remarks})" : "")}. {comments.Summary(type)}".TrimEnd() + source);

        // An inherited field is repeated only if its default differs.
        foreach (var line in FieldLines(type).Except(baseType is null ? [] : FieldLines(baseType)))
            output.WriteLine(line);
        foreach (var element in FieldsOf(type).Select(static field => SavedValues.ElementOf(TypeOf(field))))
        {
            if (element.IsEnum || ValueFormat.Of(element) is ObjectFormat or PolymorphicFormat)
                Enqueue(element);
        }
        if (type.IsAbstract)
            Array.ForEach(Array.FindAll(allTypes, other => other.IsVisible && other.IsSubclassOf(type)), Enqueue);
    }

    /// <summary>The nearest base class on this page that declares saved fields.</summary>
    private Type? DescribedBaseOf(Type type)
    {
        var level = type.BaseType;
        while (level is not null && !(described.Contains(level) && FieldsOf(level).Any(field => field.Declaration.DeclaringType == level)))
            level = level.BaseType;
        return level;
    }

    private IEnumerable<string> FieldLines(Type type)
    {
        var instance = SavedValues.CreateDefault(type, allTypes);
        foreach (var field in FieldsOf(type))
        {
            var value = instance is null ? "" : SavedValues.Format(field.Get(instance));
            var comment = comments.Summary(field.Declaration);
            yield return $"- `{field.Name}` {SavedValues.Describe(TypeOf(field))}{(value.Length > 0 ? $" = {value}" : "")}{(comment.Length > 0 ? $". {comment}" : "")}";
        }
    }

    private void Enqueue(Type type)
    {
        if (described.Add(type))
            fieldTypes.Enqueue(type);
    }

    private static IEnumerable<SavedMember> FieldsOf(Type type) => type.ContainsGenericParameters ? [] : SavedType.Of(type).Members;

    private static Type TypeOf(SavedMember field) => field.Declaration is FieldInfo info ? info.FieldType : ((PropertyInfo)field.Declaration).PropertyType;
}
