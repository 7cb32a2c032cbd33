/*
 * Wraps a PropertySheet in typed setters and getters. Single values are packed into a
 * PropertyValue, and setting an equal one leaves the sheet's version alone; arrays are copied into
 * storage that the sheet owns and raise the version at each call. Getters convert instead of
 * failing, so GetFloat and GetVector yield zero for an unset property. The overloads that take a
 * name look up its id and forward to those that take an id.
 */
using System.Numerics;

namespace Engine;

/// <summary>Property values that override the material's for one draw or renderer.</summary>
[ScriptType("Engine.PropertyBlock", HasNew = true)]
public sealed class PropertyBlock
{
    internal PropertySheet Values { get; } = new();

    public bool IsEmpty => Values.IsEmpty;

    [ScriptMember] public void Clear() => Values.Clear();

    public void SetFloat(int id, float value) => Values.Set(id, PropertyValue.From(value));

    public void SetInt(int id, int value) => Values.Set(id, PropertyValue.From(value));

    public void SetVector(int id, Vector4 value) => Values.Set(id, PropertyValue.From(value));

    /// <summary>Sets an sRGB colour, which shaders receive in linear space.</summary>
    public void SetColor(int id, Color value) => Values.Set(id, PropertyValue.From(value.ToLinear().ToVector()));

    public void SetTexture(int id, Texture? value) => Values.Set(id, PropertyValue.From(value));

    /// <summary>
    /// Stored as an array of one matrix, since a PropertyValue itself has room only for a vector.
    /// </summary>
    public void SetMatrix(int id, in Matrix4 value) => Values.SetArray(id, PropertyKind.Matrices, new ReadOnlySpan<Matrix4>(in value));

    public void SetFloatArray(int id, ReadOnlySpan<float> value) => Values.SetArray(id, PropertyKind.Floats, value);

    public void SetVectorArray(int id, ReadOnlySpan<Vector4> value) => Values.SetArray(id, PropertyKind.Vectors, value);

    public void SetMatrixArray(int id, ReadOnlySpan<Matrix4> value) => Values.SetArray(id, PropertyKind.Matrices, value);

    /// <summary>Binds a buffer, or a range of its bytes, to the storage or uniform block of this name.</summary>
    public void SetBuffer(int id, GraphicsBuffer? buffer, int byteOffset = 0, int byteCount = 0) =>
        Values.Set(id, PropertyValue.From(buffer, byteOffset, byteCount));

    /// <summary>Gives each instance of an instanced draw its own ambient light: instance i reads probe i.</summary>
    public void SetLightProbes(ReadOnlySpan<SphericalHarmonics> probes)
    {
        const int stride = PerObjectProperties.VectorsPerProbe;
        // Filled in place, without a temporary array. Fewer probes than last time leave the older
        // ones behind the new, since the sheet keeps the larger length.
        var vectors = Values.WriteArray<Vector4>(PerObjectProperties.InstanceProbes, PropertyKind.Vectors, probes.Length * stride);
        for (var i = 0; i < probes.Length; i++)
            probes[i].Write(vectors.Slice(i * stride, stride));
    }

    /// <summary>
    /// A texture or buffer set to null still counts, as its entry stays until Clear.
    /// </summary>
    public bool HasProperty(int id) => Values.IndexOf(id) >= 0;

    /// <summary>
    /// Yields x for a vector and 0 for an array, texture or buffer.
    /// </summary>
    public float GetFloat(int id) => (float)Values.Get(id).AsNumber;

    public Vector4 GetVector(int id) => Values.Get(id).AsVector;

    public Color GetColor(int id) => Color.From(GetVector(id)).ToSrgb();

    public Texture? GetTexture(int id) => Values.Get(id).Reference as Texture;

    [ScriptMember] public void SetInt(string name, int value) => SetInt(Shader.Id(name), value);

    [ScriptMember] public void SetFloat(string name, float value) => SetFloat(Shader.Id(name), value);

    [ScriptMember] public void SetVector(string name, Vector4 value) => SetVector(Shader.Id(name), value);

    [ScriptMember] public void SetColor(string name, Color value) => SetColor(Shader.Id(name), value);

    [ScriptMember] public void SetTexture(string name, Texture? value) => SetTexture(Shader.Id(name), value);
}
