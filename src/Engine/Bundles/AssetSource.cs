namespace Engine;

/// <summary>Where an asset that is being loaded comes from; finds the assets that it refers to.</summary>
internal sealed class AssetSource(StoredObject stored)
{
    public string AssetName => stored.Asset.Name;

    public string ObjectName => stored.Name;

    /// <summary>Lets assets that refer to each other find this one before it is filled.</summary>
    public void Publish(EngineObject asset) => stored.Publish(asset);

    /// <summary>
    /// The asset of this name in the same bundle, else in another open one. "name#part" names one object of an asset with
    /// several. None, with a warning, if there is no such asset.
    /// </summary>
    public EngineObject? Find(string link, Type type)
    {
        var found = StoredObject.Follow(link, stored.Bundle, type)?.Get();
        if (found == null)
            Log.Warning($"'{AssetName}' refers to '{link}' ({type.Name}), which is in no open bundle.");
        return found;
    }

    public T? Find<T>(string link) where T : EngineObject => Find(link, typeof(T)) as T;

    /// <summary>Loads all that the asset refers to, beside the main thread as far as possible.</summary>
    public AssetLoad LoadLinks() => new(stored.Links, static () => []);
}
