using System.Numerics;

namespace Engine;

/// <summary>
/// Reads material files: { "shader": name, "values": { … }, "keywords": […] }, and if need be "queue", "instancing" and "parent",
/// a material from which this one inherits what it doesn't set.
/// </summary>
internal sealed class MaterialReader(byte[] data, AssetSource source)
{
    private readonly DataReader reader = new(data);

    public Material Read()
    {
        var material = Create();
        material.Name = source.ObjectName;
        for (var end = reader.EnterObject(); reader.Position < end;)
        {
            var name = reader.Name();
            switch (name)
            {
                case "shader" or "parent":
                    reader.Skip();
                    break;
                case "queue":
                    material.RenderQueue = (int)(reader.Integer() ?? -1);
                    break;
                case "instancing":
                    material.EnableInstancing = reader.Bool() ?? false;
                    break;
                case "keywords" when reader.Tag == DataTag.List:
                    for (var count = reader.EnterList(); count > 0; count--)
                        material.EnableKeyword(reader.String() ?? "");
                    break;
                case "values" when reader.Tag == DataTag.Object:
                    for (var valuesEnd = reader.EnterObject(); reader.Position < valuesEnd;)
                        ReadValue(material, reader.Name());
                    break;
                default:
                    source.Report(reader.Position - reader.Start, $"A material has no '{name}' of this form");
                    reader.Skip();
                    break;
            }
        }
        return material;
    }

    private Material Create()
    {
        var shaderName = reader.FindString("shader", out var shaderPosition);
        var parentName = reader.FindString("parent", out var parentPosition);
        var material = parentName is not null && source.Find<Material>(parentName, parentPosition - reader.Start) is { } parent
            ? Material.DerivedFrom(parent)
            : new Material(FindShader(shaderName ?? "", shaderPosition));
        if (parentName is not null && shaderName is not null)
            material.Shader = FindShader(shaderName, shaderPosition)!;
        return material;
    }

    private Shader? FindShader(string name, int position)
    {
        var shader = source.FindShader(name);
        if (shader == null)
            source.Report(position - reader.Start, $"There is no shader '{name}'");
        return shader;
    }

    private void ReadValue(Material material, string name)
    {
        var id = Shader.Id(name);
        var property = material.Shader.Properties.FirstOrDefault(property => property.Id == id);
        // A missing shader was reported already; its stand-in has no properties.
        if (property is null && material.Shader != Shader.Error && !name.EndsWith("_ST", StringComparison.Ordinal))
            source.Report(reader.Position - reader.Start, $"The shader '{material.Shader.Name}' has no '{name}'");
        switch (reader.Tag)
        {
            case DataTag.String:
                var position = reader.Position;
                var text = reader.String()!;
                if (Color.TryParse(text, out var color))
                    material.SetColor(id, color);
                else
                    material.SetTexture(id, source.Find(text, TextureTypeOf(property), position - reader.Start) as Texture);
                break;
            case DataTag.Numbers:
                var numbers = new float[reader.NumberCount()!.Value];
                reader.Numbers<float>(numbers);
                SetNumbers(material, id, property?.Kind == ShaderPropertyKind.Color, numbers);
                break;
            case DataTag.True or DataTag.False:
                material.SetInt(id, reader.Bool() == true ? 1 : 0);
                break;
            case DataTag.Integer:
                material.SetInt(id, (int)reader.Integer()!.Value);
                break;
            default:
                material.SetFloat(id, reader.Single() ?? 0f);
                break;
        }
    }

    private static Type TextureTypeOf(ShaderProperty? property) => property?.Kind switch
    {
        ShaderPropertyKind.Texture => typeof(Texture2D),
        ShaderPropertyKind.Cube => typeof(Cubemap),
        ShaderPropertyKind.Volume => typeof(Texture3D),
        _ => typeof(Texture),
    };

    private static void SetNumbers(Material material, int id, bool isColor, float[] numbers)
    {
        if (numbers.Length > 4)
        {
            material.SetFloatArray(id, numbers);
            return;
        }
        var vector = new Vector4(0f, 0f, 0f, isColor ? 1f : 0f);
        for (var i = 0; i < numbers.Length; i++)
            vector[i] = numbers[i];
        if (isColor)
            material.SetColor(id, Color.From(vector));
        else
            material.SetVector(id, vector);
    }
}
