using System.Text;

namespace Engine;

/// <summary>Shader files. Their include files are text assets that they reference.</summary>
internal sealed class ShaderAssetKind() : AssetKind<string, Shader>("shader")
{
    protected override string Read(byte[] content, AssetSource source) => Encoding.UTF8.GetString(content);

    protected override Shader Make(string decoded, AssetSource source)
    {
        AddIncludes(source);
        return Shader.Create(decoded, source.AssetName);
    }

    /// <summary>Registers the include files that a shader references.</summary>
    internal static void AddIncludes(AssetSource source)
    {
        foreach (var link in source.Links)
        {
            if (source.Find<TextAsset>(link) is { } include)
                ShaderIncludes.Add(Path.GetFileName(link), include.Text);
        }
    }
}
