using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>Parses shader files: one-line directives, and GLSL in blocks that end with a line "end". docs/shaders.md describes them.</summary>
internal sealed class ShaderParser
{
    private static readonly Dictionary<string, int> Queues = new()
    {
        ["background"] = 1000,
        ["opaque"] = 2000,
        ["cutout"] = 2450,
        ["transparent"] = 3000,
        ["overlay"] = 4000,
    };

    private static readonly Dictionary<string, int> StateWords = new()
    {
        ["off"] = 0,
        ["on"] = 1,
        ["front"] = 1,
        ["back"] = 2,
        ["zero"] = 0,
        ["one"] = 1,
        ["targetcolor"] = 2,
        ["sourcecolor"] = 3,
        ["oneminustargetcolor"] = 4,
        ["sourcealpha"] = 5,
        ["oneminussourcecolor"] = 6,
        ["targetalpha"] = 7,
        ["oneminustargetalpha"] = 8,
        ["oneminussourcealpha"] = 10,
        ["never"] = 1,
        ["less"] = 2,
        ["equal"] = 3,
        ["lessequal"] = 4,
        ["greater"] = 5,
        ["notequal"] = 6,
        ["greaterequal"] = 7,
        ["always"] = 8,
        ["keep"] = 0,
        ["replace"] = 2,
        ["invert"] = 5,
        ["none"] = 0,
        ["all"] = 15,
    };

    private readonly string[] lines;
    private readonly ShaderFile file;
    private int at;
    private ShaderPassSource? pass;

    private ShaderParser(string text, string fileName)
    {
        lines = text.Split('\n');
        file = new ShaderFile(fileName);
    }

    public static ShaderFile Parse(string text, string fileName)
    {
        var parser = new ShaderParser(text, fileName);
        for (; parser.at < parser.lines.Length; parser.at++)
            parser.ReadLine();
        var file = parser.file;
        foreach (var technique in file.Techniques)
            SurfacePasses.Expand(technique.Passes, file.Properties);
        if (file.Name.Length == 0)
            parser.Fail("the file names no shader");
        if (file.Techniques.RemoveAll(static technique => technique.Passes.Count == 0) > 0 || file.Techniques.Count == 0)
            parser.Fail("the shader has no pass");
        return file;
    }

    /// <summary>The name that a file declares, found without parsing the rest of it.</summary>
    public static string ReadName(string text)
    {
        var parser = new ShaderParser(text, "");
        for (; parser.at < parser.lines.Length && parser.file.Name.Length == 0; parser.at++)
            parser.ReadLine();
        return parser.file.Name;
    }

    private void ReadLine() => ReadDirective(lines[at], isIncluded: false);

    /// <summary>Reads the one-line directives of an embedded file as if they stood in this line.</summary>
    private void Include(string name)
    {
        var text = ShaderLibrary.Include(name) ?? throw new FormatException("the program has no such file");
        foreach (var line in text.Split('\n'))
            ReadDirective(line, isIncluded: true);
    }

    private void ReadDirective(string line, bool isIncluded)
    {
        var comment = line.IndexOf("//", StringComparison.Ordinal);
        var words = (comment < 0 ? line : line[..comment]).Split([' ', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0)
            return;
        var rest = words.AsSpan(1);
        try
        {
            switch (words[0])
            {
                case "include" or "common" or "vertex" or "fragment" or "code" when isIncluded:
                    throw new FormatException("an included file can't have blocks or include others");
                case "shader" or "compute": file.Name = string.Join(' ', rest!).Trim('"'); break;
                case "queue": file.Queue = Queue(rest); break;
                case "property": file.Properties.Add(Property(rest)); break;
                case "include": Include(rest[0].Trim('"')); break;
                case "common": file.CommonCode += Block(); break;
                case "technique": file.Techniques.Add(new ShaderTechnique(rest.IsEmpty ? 0 : int.Parse(rest[0], CultureInfo.InvariantCulture))); break;
                case "tag": (file.Techniques.Count > 0 ? file.Techniques[^1].Tags : file.Tags)[rest[0]] = rest[1]; break;
                case "surface": BeginSurface(SurfacePasses.ParseGroups(rest)); break;
                case "define": Pass().Defines.AddRange(rest); break;
                case "pass" or "kernel": BeginPass(string.Join(' ', rest!).Trim('"')); break;
                case "fullscreen": MakeFullScreen(Pass()); break;
                case "vertex": Pass().VertexCode = Block(); break;
                case "fragment": Pass().FragmentCode = Block(); break;
                case "code": Pass().ComputeCode = Block(); break;
                case "keywords": Pass().Keywords.AddRange(rest); break;
                default: State(words[0], rest); break;
            }
        }
        catch (Exception e) when (e is FormatException or IndexOutOfRangeException or OverflowException)
        {
            Fail($"\"{line.Trim()}\" can't be read: {e.Message}");
        }
    }

    private void BeginPass(string name)
    {
        if (file.Techniques.Count == 0)
            file.Techniques.Add(new ShaderTechnique(0));
        pass = new ShaderPassSource(name.Length > 0 ? name : ShaderPass.DefaultName);
        file.Techniques[^1].Passes.Add(pass);
    }

    private void BeginSurface(SurfacePassGroups groups)
    {
        BeginPass("surface");
        Pass().SurfaceGroups = groups;
    }

    private static void MakeFullScreen(ShaderPassSource source)
    {
        source.State.Cull = StateWords["off"];
        source.State.DepthTest = StateWords["always"];
        source.State.DepthWrite = StateWords["off"];
        source.VertexCode = "#include \"fullscreen.glsl\"\nvoid main() { fullscreenVertex(); }\n";
    }

    private ShaderPassSource Pass() => pass ?? throw new FormatException("it is only allowed inside a pass");

    private void State(string word, ReadOnlySpan<string> values)
    {
        var state = Pass().State;
        switch (word)
        {
            case "cull": state.Cull = Value(values[0]); break;
            case "blend":
                state.SourceBlend = values[0] == "off" ? 1 : Value(values[0]);
                state.DestinationBlend = values[0] == "off" ? 0 : Value(values[1]);
                (state.SourceAlphaBlend, state.DestinationAlphaBlend) = values.Length > 3 ? (Value(values[2]), Value(values[3])) : (-1, -1);
                break;
            case "depthtest": state.DepthTest = values[0] == "off" ? 8 : Value(values[0]); break;
            case "depthwrite": state.DepthWrite = Value(values[0]); break;
            case "depthoffset":
                state.DepthSlope = float.Parse(values[0], CultureInfo.InvariantCulture);
                state.DepthOffset = float.Parse(values[1], CultureInfo.InvariantCulture);
                break;
            case "colormask": state.ColorMask = Value(values[0]); break;
            case "stencil": Stencil(state, values); break;
            default: throw new FormatException($"unknown directive \"{word}\"");
        }
    }

    /// <summary>Pairs like "reference _Stencil test _StencilComp pass replace read 255 write 255".</summary>
    private static void Stencil(PassState state, ReadOnlySpan<string> values)
    {
        for (var i = 0; i + 1 < values.Length; i += 2)
        {
            var value = Value(values[i + 1]);
            switch (values[i])
            {
                case "reference": state.StencilReference = value; break;
                case "test": state.StencilTest = value; break;
                case "pass": state.StencilPass = value; break;
                case "read": state.StencilRead = value; break;
                case "write": state.StencilWrite = value; break;
                default: throw new FormatException($"a stencil has no \"{values[i]}\"");
            }
        }
    }

    private static StateValue Value(string text)
    {
        if (text[0] == '_')
            return new StateValue(0, Shader.Id(text));
        return StateWords.TryGetValue(text, out var known) ? known : int.Parse(text, CultureInfo.InvariantCulture);
    }

    private static int Queue(ReadOnlySpan<string> words)
    {
        var queue = Queues.TryGetValue(words[0], out var known) ? known : int.Parse(words[0], CultureInfo.InvariantCulture);
        return words.Length > 1 ? queue + int.Parse(words[1], NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture) : queue;
    }

    /// <summary>"texture _MainTex = white", "color _Tint = #ffffff", "float _Cutoff = 0.5", "vector _Wind = 1 0 0 0".</summary>
    private static ShaderProperty Property(ReadOnlySpan<string> words)
    {
        var kind = words[0] switch
        {
            "float" => ShaderPropertyKind.Float,
            "int" => ShaderPropertyKind.Int,
            "vector" => ShaderPropertyKind.Vector,
            "color" => ShaderPropertyKind.Color,
            "texture" => ShaderPropertyKind.Texture,
            "array" => ShaderPropertyKind.TextureArray,
            "cube" => ShaderPropertyKind.Cube,
            "volume" => ShaderPropertyKind.Volume,
            _ => throw new FormatException($"a property can't be a \"{words[0]}\""),
        };
        var values = words.Length > 3 ? words[3..] : [];
        if (kind >= ShaderPropertyKind.Texture)
            return new ShaderProperty(words[1], kind, default, values.Length > 0 ? values[0] : "white");
        return new ShaderProperty(words[1], kind, Default(kind, values), "");
    }

    private static PropertyValue Default(ShaderPropertyKind kind, ReadOnlySpan<string> values)
    {
        if (kind == ShaderPropertyKind.Color && values.Length == 1)
            return Color.TryParse(values[0], out var color)
                ? PropertyValue.From(color.ToLinear().ToVector())
                : throw new FormatException($"\"{values[0]}\" is not a colour");
        Span<float> numbers = stackalloc float[4];
        for (var i = 0; i < Math.Min(values.Length, 4); i++)
            numbers[i] = float.Parse(values[i], CultureInfo.InvariantCulture);
        return kind is ShaderPropertyKind.Float or ShaderPropertyKind.Int
            ? PropertyValue.From(numbers[0])
            : PropertyValue.From(new Vector4(numbers));
    }

    /// <summary>The lines up to "end", with their numbers for the compiler's messages.</summary>
    private string Block()
    {
        var first = at + 1;
        while (++at < lines.Length)
        {
            if (lines[at].Trim() == "end")
                return $"#line {first + 1}\n{string.Join('\n', lines[first..at])}\n";
        }
        Fail($"the block that begins in line {first} has no end");
        return "";
    }

    private void Fail(string what) => file.Errors.Add($"{file.FileName}:{Math.Min(at + 1, lines.Length)}: {what}");
}
