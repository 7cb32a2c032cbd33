using System.Numerics;

namespace Packer;

/// <summary>Warns of what a material file says that has no effect, or another one than is meant.</summary>
/// <param name="data">The file's data.</param>
/// <param name="material">The material that was read from it.</param>
/// <param name="source">Gets the warnings.</param>
internal sealed class MaterialCheck(byte[] data, Material material, CheckedSource source)
{
    private const float BlendSourceAlpha = 5f;
    private const int LastOpaqueQueue = 2500;

    /// <summary>The keywords without which a shader that has them ignores a property.</summary>
    private static readonly Dictionary<string, string> Switches = new()
    {
        ["_BumpMap"] = "ENABLE_NORMAL_MAP",
        ["_OcclusionMap"] = "ENABLE_OCCLUSION_MAP",
        ["_EmissionMap"] = "ENABLE_EMISSION_MAP",
        ["_MetallicGlossMap"] = "ENABLE_METALLIC_MAP",
        ["_MainColor"] = "ENABLE_MAIN_COLOR",
    };

    private readonly DataReader reader = new(data);
    private readonly Shader shader = material.Shader;

    private int Offset => reader.Position - reader.Start;

    public void Run()
    {
        // A missing shader was reported already.
        if (shader == Shader.Error)
            return;
        for (var end = reader.EnterObject(); reader.Position < end;)
        {
            switch (reader.Name(), reader.Tag)
            {
                case ("keywords", DataTag.List):
                    for (var count = reader.EnterList(); count > 0; count--)
                        CheckKeyword(Offset, reader.String() ?? "");
                    break;
                case ("values", DataTag.Object):
                    for (var valuesEnd = reader.EnterObject(); reader.Position < valuesEnd;)
                        CheckValue(reader.Name());
                    break;
                default:
                    reader.Skip();
                    break;
            }
        }
    }

    private void CheckKeyword(int offset, string keyword)
    {
        if (!Declares(keyword) && !shader.File.Passes.Any(pass => pass.Defines.Contains(keyword) || pass.IgnoredKeywords.Contains(keyword)))
            source.Report(offset, $"The shader '{shader.Name}' has no keyword '{keyword}'");
    }

    private bool Declares(string keyword) => shader.File.Passes.Any(pass => ShaderPass.KeywordsOf(shader.File, pass).Contains(keyword));

    private void CheckValue(string name)
    {
        var offset = Offset;
        var isNeutral = reader.Tag == DataTag.Null || material.GetVector(name) == Vector4.One;
        if (!isNeutral && Switches.TryGetValue(name, out var keyword) && !material.IsKeywordEnabled(keyword) && Declares(keyword))
            source.Report(offset, $"The shader '{shader.Name}' ignores '{name}' without the keyword '{keyword}'");
        if (name is "_SrcBlend" or "_DstBlend")
            CheckBlending(offset);
        if (reader.String() is not { } text || shader.Properties.FirstOrDefault(property => property.Name == name) is not { IsTexture: true } property)
            return;
        if (property.DefaultTexture == "bump")
            source.CheckLinear(text, offset);
        var scale = material.GetVector(Shader.ScaleOffsetId(name));
        if (MathF.Abs(scale.X) > 1f || MathF.Abs(scale.Y) > 1f)
            source.CheckRepeated(text, offset);
    }

    /// <summary>A transparent material also has to leave the depth buffer alone and be drawn after what shows through. Who says otherwise means it.</summary>
    private void CheckBlending(int offset)
    {
        var (from, to) = (material.GetFloat("_SrcBlend"), material.GetFloat("_DstBlend"));
        if ((from != BlendSourceAlpha && to == 0f) || !material.HasProperty("_DstBlend") || !material.HasProperty("_ZWrite"))
            return;
        var missing = new List<string>();
        if (to == 0f)
            missing.Add("\"_DstBlend\": 10");
        if (material.GetFloat("_ZWrite") != 0f && !Says(static state => state.Values.IndexOf(Shader.Id("_ZWrite")) >= 0))
            missing.Add("\"_ZWrite\": 0");
        if (material.RenderQueue <= LastOpaqueQueue && !Says(static state => state.Queue >= 0))
            missing.Add("\"queue\": 3000");
        if (missing.Count > 0)
            source.Report(offset, $"A transparent material also needs {string.Join(" and ", missing)}");
    }

    /// <summary>Whether the material or one of its parents says something, rather than the shader.</summary>
    private bool Says(Predicate<MaterialState> something)
    {
        for (var state = material.State; state is not null; state = state.ParentState)
        {
            if (something(state))
                return true;
        }
        return false;
    }
}
