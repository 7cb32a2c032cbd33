namespace Engine;

/// <summary>A shader with the keywords that a game draws it with.</summary>
[Saved]
public sealed class ShaderVariant
{
    public Shader? Shader;

    public string[] Keywords = [];
}
