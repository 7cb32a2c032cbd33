using System.Text;

namespace Engine;

/// <summary>Compute shader files. Their include files are text assets that they reference.</summary>
internal sealed class ComputeShaderAssetKind() : AssetKind<string, ComputeShader>("compute")
{
    protected override string Read(byte[] content, AssetSource source) => Encoding.UTF8.GetString(content);

    protected override ComputeShader Make(string decoded, AssetSource source)
    {
        ShaderAssetKind.AddIncludes(source);
        return ComputeShader.Create(decoded, source.AssetName);
    }
}
