namespace Engine;

/// <summary>A value that a shader declares for its materials.</summary>
internal sealed record ShaderProperty(string Name, ShaderPropertyKind Kind, PropertyValue Default, string DefaultTexture)
{
    public int Id { get; } = Shader.Id(Name);

    public bool IsTexture => Kind >= ShaderPropertyKind.Texture;

    public string GlslType => Kind switch
    {
        ShaderPropertyKind.Float => "float",
        ShaderPropertyKind.Int => "int",
        ShaderPropertyKind.Vector or ShaderPropertyKind.Color => "vec4",
        ShaderPropertyKind.Texture => "sampler2D",
        ShaderPropertyKind.TextureArray => "sampler2DArray",
        ShaderPropertyKind.Cube => "samplerCube",
        _ => "sampler3D",
    };
}
