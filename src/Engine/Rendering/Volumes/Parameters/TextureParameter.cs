namespace Engine;

/// <summary>A volume parameter that holds a texture, or null.</summary>
public sealed class TextureParameter(Texture? value, bool isOverridden = false) : VolumeParameter<Texture?>(value, isOverridden);
