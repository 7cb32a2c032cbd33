namespace Engine;

/// <summary>All kinds of assets that a bundle can hold.</summary>
internal static class AssetKinds
{
    private static readonly Dictionary<string, AssetKind> ByName = new AssetKind[]
    {
        new TextKind(),
        new ManifestKind(),
        new DataKind(),
        new TemplateKind(),
        new SceneKind(),
    }.ToDictionary(kind => kind.Name);

    public static AssetKind? Find(string name) => ByName.GetValueOrDefault(name);
}
