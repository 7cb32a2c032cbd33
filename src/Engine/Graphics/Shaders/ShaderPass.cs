namespace Engine;

/// <summary>A pass of a shader with its programs, one for each set of keywords that was drawn.</summary>
internal sealed class ShaderPass
{
    /// <summary>The name of passes that the file doesn't name.</summary>
    public const string DefaultName = "DefaultUnlit";

    private readonly Shader shader;
    private readonly ShaderPassSource source;
    private readonly string[] keywords;
    private readonly int[] keywordIds;
    private readonly Dictionary<ulong, ShaderProgram> programs = [];

    public ShaderPass(Shader shader, ShaderPassSource source)
    {
        this.shader = shader;
        this.source = source;
        Tag = PassTag.Id(source.Name);
        keywords = [.. source.Keywords.Union(ShaderIncludes.Keywords(shader.CommonCode + source.VertexCode + source.FragmentCode + source.ComputeCode))];
        keywordIds = [.. keywords.Select(KeywordSet.Id)];
    }

    public string Name => source.Name;

    /// <summary>The number that stands for the pass's name where draws are chosen by it.</summary>
    public int Tag { get; }

    public PassState State => source.State;

    /// <summary>The program for the keywords that are on and that this pass declares.</summary>
    public ShaderProgram Program(MaterialState material)
    {
        var mask = 0UL;
        for (var i = 0; i < keywordIds.Length; i++)
        {
            if (ShaderValues.GlobalKeywords.Has(keywordIds[i]) || material.HasKeyword(keywordIds[i]))
                mask |= 1UL << i;
        }
        if (!programs.TryGetValue(mask, out var program))
            programs[mask] = program = Compile(mask);
        return program;
    }

    public void Release()
    {
        foreach (var program in programs.Values)
            program.Release();
        programs.Clear();
    }

    private ShaderProgram Compile(ulong mask)
    {
        var on = keywords.Where((_, i) => (mask >> i & 1) != 0).ToArray();
        var program = ShaderProgram.Compile(shader, source, on);
        if (program is not null)
            return program;
        if (ReferenceEquals(shader, Shader.Error))
            throw new InvalidOperationException("The shader for broken shaders is broken itself.");
        return Shader.Error.Passes[0].Program(MaterialState.Empty(Shader.Error));
    }
}
