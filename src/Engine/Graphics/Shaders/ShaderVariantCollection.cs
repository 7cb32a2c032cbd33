namespace Engine;

/// <summary>Lists the shader variants of a game, so that they can be warmed up before they would cause a hitch.</summary>
[ScriptType("Engine.ShaderVariantCollection")]
public sealed class ShaderVariantCollection : DataAsset
{
    public ShaderVariant[] Variants = [];

    /// <summary>Whether what is drawn now is only to be compiled.</summary>
    internal static bool IsWarming { get; private set; }

    /// <summary>Compiles all variants of a shader now. Drivers defer part of that to the first draw, so each variant draws once.</summary>
    public void Warm(Shader shader)
    {
        var target = RenderTexture.GetTemporary(new RenderTextureDescriptor(1, 1, DepthBits: 24));
        var commands = CommandBuffer.Get($"Warm {shader.Name}");
        commands.SetTarget(target);
        foreach (var variant in Variants)
        {
            if (variant.Shader == shader)
                commands.DrawMesh(BuiltInMeshes.Cube, Matrix4.Identity, new Material(shader) { EnabledKeywords = variant.Keywords });
        }
        var before = Targets.Save();
        IsWarming = true;
        try
        {
            commands.Execute();
        }
        finally
        {
            IsWarming = false;
        }
        Targets.Restore(before);
        CommandBuffer.Release(commands);
        RenderTexture.ReleaseTemporary(target);
    }
}
