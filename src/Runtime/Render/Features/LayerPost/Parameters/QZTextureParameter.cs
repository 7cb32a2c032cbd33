namespace QZPostProcessing;

/// <summary>A parameter that holds a texture, or null.</summary>
[Saved]
public sealed class QZTextureParameter : QZParameterOverride<Texture?>
{
    /// <summary>Stored with the parameter; no effect puts a default in place of a missing texture.</summary>
    public TextureParameterDefault defaultState = TextureParameterDefault.Black;
}
