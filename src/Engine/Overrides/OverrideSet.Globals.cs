using System.Numerics;

namespace Engine;

// Global shader values, named like the setters of Shader.
public sealed partial class OverrideSet
{
    public void SetGlobalFloat(int id, float value) => Set(Shader.GlobalState, id, PropertyValue.From(value));

    public void SetGlobalVector(int id, Vector4 value) => Set(Shader.GlobalState, id, PropertyValue.From(value));

    /// <summary>Sets an sRGB colour, which shaders receive in linear space.</summary>
    public void SetGlobalColor(int id, Color value) => SetGlobalVector(id, value.ToLinear().ToVector());

    public void SetGlobalTexture(int id, Texture? value) => Set(Shader.GlobalState, id, PropertyValue.From(value));
}
