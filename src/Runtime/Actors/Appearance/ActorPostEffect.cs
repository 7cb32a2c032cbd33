using System.Numerics;

/// <summary>The post effect that a model shows.</summary>
internal sealed class ActorPostEffect : IMaterialEffect
{
    /// <summary>A mask of <see cref="QZPostEffectHelper.PostEffectType"/>; 0 while there is none.</summary>
    public int Type { get; set; }

    public Vector4 Parameter { get; set; }

    int IMaterialEffect.PostEffect => Type;

    public bool HasParameter(int id) => id == ShaderProperty.PostEffectParam;

    public void Write(Material material)
    {
        OptimizeShaderKeywordAsset.SwitchOn(material, Type, isSingle: true);
        material.SetVector(ShaderProperty.PostEffectParam, Parameter);
    }
}
