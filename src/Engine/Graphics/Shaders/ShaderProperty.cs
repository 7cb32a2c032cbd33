namespace Engine;

/// <summary>A value that a shader declares for its materials.</summary>
internal sealed record ShaderProperty(string Name, ShaderPropertyKind Kind, PropertyValue Default, string DefaultTexture)
{
    public int Id { get; } = Shader.Id(Name);

    public bool IsTexture => Kind >= ShaderPropertyKind.Texture;

    /// <summary>The uniform that stands for the property in the shader's code.</summary>
    public string Declaration => Kind switch
    {
        ShaderPropertyKind.Float => $"uniform float {Name};",
        ShaderPropertyKind.Int => $"uniform int {Name};",
        ShaderPropertyKind.Vector or ShaderPropertyKind.Color => $"uniform vec4 {Name};",
        ShaderPropertyKind.Texture => $"uniform sampler2D {Name}; uniform vec4 {Name}_ST;",
        ShaderPropertyKind.TextureArray => $"uniform sampler2DArray {Name};",
        ShaderPropertyKind.Cube => $"uniform samplerCube {Name};",
        _ => $"uniform sampler3D {Name};",
    };
}
