namespace Brennik;

/// <summary>Authoring data for tools that check which atlases UI prefabs depend on; the runtime only loads it.</summary>
public sealed class UIBundleDependChecker : DataAsset
{
    public List<UIDependItem> list = [];
}
