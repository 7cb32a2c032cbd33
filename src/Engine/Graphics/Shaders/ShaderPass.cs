namespace Engine;

/// <summary>A shader pass and its variants, compiled on first use for each combination of keywords.</summary>
internal sealed class ShaderPass
{
    /// <summary>The name of passes that the file doesn't name.</summary>
    public const string DefaultName = "DefaultUnlit";

    private readonly Shader shader;
    private readonly ShaderPassSource source;
    private readonly string[] keywords;
    private readonly int[] keywordIds;
    private readonly Dictionary<(ulong Keywords, ulong Layout), ShaderProgram> programs = [];
    private readonly Dictionary<ulong, bool> supportedLayouts = [];

    public ShaderPass(Shader shader, ShaderPassSource source)
    {
        this.shader = shader;
        this.source = source;
        Tag = PassTag.Id(source.Name);
        keywords = KeywordsOf(shader.File, source);
        keywordIds = [.. keywords.Select(KeywordSet.Id)];
    }

    public string Name => source.Name;

    public Shader Shader => shader;

    /// <inheritdoc cref="ShaderPassSource.IsAlternative"/>
    public bool IsAlternative => source.IsAlternative;

    /// <summary>The interned name, by which draws select passes.</summary>
    public int Tag { get; }

    public PassState State => source.State;

    /// <summary>The variant for those enabled keywords that this pass declares.</summary>
    public ShaderProgram Program(MaterialState material, InstancedLayout layout = default)
    {
        var mask = 0UL;
        for (var i = 0; i < keywordIds.Length; i++)
        {
            if (ShaderValues.GlobalKeywords.Has(keywordIds[i]) || material.HasKeyword(keywordIds[i]))
                mask |= 1UL << i;
        }
        if (!programs.TryGetValue((mask, layout.Bits), out var program) || program.IsReleased)
            programs[(mask, layout.Bits)] = program = Compile(mask, layout);
        return program;
    }

    /// <summary>The keywords that the code of a pass or its includes declare, without those that make no difference to it.</summary>
    public static string[] KeywordsOf(ShaderFile file, ShaderPassSource pass)
    {
        var included = ShaderIncludes.Keywords(file.CommonCode + pass.VertexCode + pass.FragmentCode + pass.ComputeCode);
        return [.. pass.Keywords.Union(included.Except(pass.IgnoredKeywords)).Except(pass.Defines)];
    }

    /// <summary>Whether this pass can read all properties of a layout per instance; those that set its render state it can't.</summary>
    public bool Supports(InstancedLayout layout)
    {
        if (supportedLayouts.TryGetValue(layout.Bits, out var isSupported))
            return isSupported;
        isSupported = !layout.IsEmpty;
        for (var i = 0; i < layout.Count; i++)
            isSupported &= PropertyDeclarations.CanVaryPerInstance(shader.File, layout[i]) && !State.Reads(layout[i]);
        return supportedLayouts[layout.Bits] = isSupported;
    }

    public bool Mentions(string identifier) =>
        ShaderIncludes.Expand(shader.File.CommonCode + source.VertexCode).Text.Contains(identifier, StringComparison.Ordinal);

    public void Release()
    {
        // Variants that failed to compile borrow the error shader's program.
        foreach (var program in programs.Values.Where(program => ReferenceEquals(program.Owner, shader) && !program.IsReleased))
            program.Dispose();
        programs.Clear();
    }

    private ShaderProgram Compile(ulong mask, InstancedLayout layout)
    {
        string[] on = [.. keywords.Where((_, i) => (mask >> i & 1) != 0)];
        ShaderPrecompiler.NoteUse(ShaderVariantKey.Of(shader.File, source, on, layout));
        var program = ShaderProgram.Compile(shader, new ProgramSource(shader.File, source, [.. on, .. source.Defines], layout));
        if (program is not null)
            return program;
        if (ReferenceEquals(shader, Shader.Error))
            throw new InvalidOperationException("The error shader failed to compile.");
        return Shader.Error.Passes[0].Program(MaterialState.Empty(Shader.Error));
    }
}
