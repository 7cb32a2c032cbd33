namespace Engine;

/// <summary>Names the shader variants of a game, so that they can be compiled before a player would have to wait for them.</summary>
[ScriptType("Engine.ShaderVariantCollection")]
public sealed class ShaderVariantCollection : DataAsset
{
    public ShaderVariant[] Variants = [];

    /// <summary>Compiles all variants of a shader now. Devices leave part of that to the first draw, so each one draws something small.</summary>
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
        commands.Execute();
        Targets.Restore(before);
        CommandBuffer.Release(commands);
        RenderTexture.ReleaseTemporary(target);
    }
}
