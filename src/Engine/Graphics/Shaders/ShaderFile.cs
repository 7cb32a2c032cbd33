namespace Engine;

/// <summary>What a shader file says, before anything is compiled.</summary>
internal sealed class ShaderFile(string fileName)
{
    public string FileName { get; } = fileName;

    public string Name { get; set; } = "";

    public int Queue { get; set; } = 2000;

    /// <summary>GLSL in front of every stage.</summary>
    public string CommonCode { get; set; } = "";

    public List<ShaderProperty> Properties { get; } = [];

    /// <summary>In the order of the file: the first that the quality allows is used. Each has a pass; a faulty file may have none.</summary>
    public List<ShaderTechnique> Techniques { get; } = [];

    /// <summary>Messages with file and line.</summary>
    public List<string> Errors { get; } = [];
}

/// <summary>One way to draw a shader, for machines from some quality on.</summary>
internal sealed class ShaderTechnique(int lod)
{
    public int Lod { get; } = lod;

    public List<ShaderPassSource> Passes { get; } = [];
}

/// <summary>One pass as the file describes it.</summary>
internal sealed class ShaderPassSource(string name)
{
    public string Name { get; } = name;

    public PassState State { get; } = new();

    public List<string> Keywords { get; } = [];

    public string VertexCode { get; set; } = "";

    public string FragmentCode { get; set; } = "";

    /// <summary>Stands in place of the other two in kernels of compute shaders.</summary>
    public string ComputeCode { get; set; } = "";

    public ShaderPass? Compiled { get; set; }
}
