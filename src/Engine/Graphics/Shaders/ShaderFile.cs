namespace Engine;

/// <summary>A parsed shader file, before anything is compiled.</summary>
internal sealed class ShaderFile(string fileName)
{
    public string FileName { get; } = fileName;

    public string Name { get; set; } = "";

    public int Queue { get; set; } = 2000;

    /// <summary>GLSL that is prepended to every stage.</summary>
    public string CommonCode { get; set; } = "";

    public List<ShaderProperty> Properties { get; } = [];

    /// <summary>In file order: the first that the maximum LOD allows is used. Empty only for a faulty file.</summary>
    public List<ShaderTechnique> Techniques { get; } = [];

    /// <summary>Messages with file and line.</summary>
    public List<string> Errors { get; } = [];
}

/// <summary>The passes that are used from a shader LOD upwards.</summary>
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

    /// <summary>The source of a compute kernel, which has no vertex and fragment code.</summary>
    public string ComputeCode { get; set; } = "";

    public ShaderPass? Compiled { get; set; }
}
