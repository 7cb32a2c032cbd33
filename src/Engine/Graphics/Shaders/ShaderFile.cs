namespace Engine;

/// <summary>A parsed shader file, before anything is compiled.</summary>
internal sealed class ShaderFile(string fileName)
{
    public string FileName { get; } = fileName;

    public string Name { get; set; } = "";

    public int Queue { get; set; } = 2000;

    /// <summary>GLSL that is prepended to every stage.</summary>
    public string CommonCode { get; set; } = "";

    /// <summary>Named values, such as "RenderType", by which replacement shaders choose a technique.</summary>
    public Dictionary<string, string> Tags { get; } = [];

    public List<ShaderProperty> Properties { get; } = [];

    /// <summary>In file order: the first that the maximum LOD allows is used. Empty only for a faulty file.</summary>
    public List<ShaderTechnique> Techniques { get; } = [];

    public IEnumerable<ShaderPassSource> Passes => Techniques.SelectMany(static technique => technique.Passes);

    /// <summary>Messages with file and line.</summary>
    public List<string> Errors { get; } = [];
}

/// <summary>The passes that are used from a shader LOD upwards.</summary>
internal sealed class ShaderTechnique(int lod)
{
    public int Lod { get; } = lod;

    /// <summary>These override the file's tags.</summary>
    public Dictionary<string, string> Tags { get; } = [];

    public List<ShaderPassSource> Passes { get; } = [];

    public ShaderPass[]? Compiled { get; set; }
}

/// <summary>One pass as the file describes it.</summary>
internal sealed class ShaderPassSource(string name)
{
    public string Name { get; } = name;

    public PassState State { get; init; } = new();

    public List<string> Keywords { get; init; } = [];

    /// <summary>Macros that are defined in every variant.</summary>
    public List<string> Defines { get; init; } = [];

    /// <summary>Keywords that the code declares but that make no difference to this pass, so they don't multiply its variants.</summary>
    public IReadOnlyCollection<string> IgnoredKeywords { get; init; } = [];

    /// <summary>Set for a surface block, which stands for the passes of these groups until it is expanded.</summary>
    public SurfacePassGroups SurfaceGroups { get; set; }

    /// <summary>Set for the generated passes that are drawn in place of another and not after it: those for depth, shadows, mirrors and lower quality.</summary>
    public bool IsAlternative { get; init; }

    public string VertexCode { get; set; } = "";

    public string FragmentCode { get; set; } = "";

    /// <summary>The source of a compute kernel, which has no vertex and fragment code.</summary>
    public string ComputeCode { get; set; } = "";

    public ShaderPass? Compiled { get; set; }
}
