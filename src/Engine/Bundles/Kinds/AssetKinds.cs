namespace Engine;

/// <summary>All kinds of assets that a bundle can hold.</summary>
internal static class AssetKinds
{
    private static readonly Dictionary<string, AssetKind> ByName = new AssetKind[]
    {
        new TextAssetKind(),
        new ManifestAssetKind(),
        new DataAssetKind(),
        new PrefabAssetKind(),
        new SceneAssetKind(),
        new TextureAssetKind(),
        new CubemapAssetKind(),
        new Texture3DAssetKind(),
        new SpriteAssetKind(),
        new MeshAssetKind(),
        new AnimationClipAssetKind(),
        new MaterialAssetKind(),
        new ShaderAssetKind(),
        new ComputeShaderAssetKind(),
        new SoundAssetKind(),
        new VideoAssetKind(),
        new FontAssetKind(),
    }.ToDictionary(kind => kind.Name);

    public static AssetKind? Find(string name) => ByName.GetValueOrDefault(name);
}
