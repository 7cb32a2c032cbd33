using System.Collections;
using System.Numerics;

// The entries of the post-effect list.
public sealed partial class QZPostEffectHelper
{
    /// <summary>The bits of a material's post-effect mask.</summary>
    [Flags]
    public enum PostEffectType
    {
        None = 0,
        HDTexture = 1,
        NormalGray = 2,
        MultiColor = 4,
        Dissolve = 8,
        SpecialGray = 16,
        Rim = 32,
        ClipRect = 64,
        Mask_ClothClip = 128,
        Mask_ClothClipRev = 256,

        /// <summary>The shaders draw this bit as the grey dissolve.</summary>
        RuntimeAdditionalLights = 512,
    }

    /// <summary>A value for the material property of this name.</summary>
    public readonly record struct MaterialParam<T>(string key, T value);

    /// <summary>A post effect, with a list of <see cref="MaterialParam{T}"/> for each type of value that it sets.</summary>
    public sealed record PostEffectInfo(PostEffectType postEffectType, Dictionary<Type, IList>? postEffectParams) : IMaterialEffect
    {
        public Dictionary<Type, IList>? postEffectParams { get; set; } = postEffectParams;

        int IMaterialEffect.PostEffect => (int)postEffectType;

        void IMaterialEffect.Write(Material material)
        {
            OptimizeShaderKeywordAsset.SwitchOn(material, (int)postEffectType, isSingle: true);
            if (!material.HasProperty(ShaderProperty.PostEffectType))
                return;
            foreach (var (key, value) in Parameters<Vector4>())
                material.SetVector(key, value);
            foreach (var (key, value) in Parameters<float>())
                material.SetFloat(key, value);
            foreach (var (key, value) in Parameters<Color>())
                material.SetColor(key, value);
        }

        bool IMaterialEffect.HasParameter(int id) => Has<Vector4>(id) || Has<float>(id) || Has<Color>(id);

        private bool Has<T>(int id) => Parameters<T>().Any(item => Shader.Id(item.key) == id);

        private IEnumerable<MaterialParam<T>> Parameters<T>() => postEffectParams?.GetValueOrDefault(typeof(T)) as IEnumerable<MaterialParam<T>> ?? [];
    }
}
