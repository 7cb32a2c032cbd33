namespace SrpEngine.Feature;

/// <summary>A reflective renderer, with the copy of its material that gets the reflection texture.</summary>
internal sealed class PlanarRenderItem
{
    private const string REFLECT_KEYWORD = "ENABLE_REFLECT";

    private static readonly int TextureId = Shader.Id("_WaterRefelctionTexture");

    public readonly Transform transform;
    public readonly Material material;
    public readonly string reflectionTextureName;
    public RenderTexture? reflectionTexture;

    private readonly MeshRenderer renderer;
    private readonly Material orignalMaterial;

    public PlanarRenderItem(MeshRenderer renderer, Material shared, int number)
    {
        (this.renderer, transform, orignalMaterial) = (renderer, renderer.Transform, shared);
        reflectionTextureName = $"_ReflectionTexture{number}";
        renderer.SharedMaterial = material = new Material(shared);
    }

    public void ShowReflection()
    {
        material.SetTexture(TextureId, reflectionTexture);
        material.SetKeyword(REFLECT_KEYWORD, reflectionTexture != null);
    }

    public void ReleaseReflection()
    {
        RenderTextures.ReleaseTemporary(reflectionTexture);
        reflectionTexture = null;
        ShowReflection();
    }

    public void Dispose()
    {
        ReleaseReflection();
        if (renderer != null)
            renderer.SharedMaterial = orignalMaterial;
        EngineObject.Destroy(material);
    }
}
