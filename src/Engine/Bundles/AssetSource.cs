namespace Engine;

/// <summary>Where an asset that is being made comes from; finds the assets that it refers to.</summary>
internal abstract class AssetSource
{
    public abstract string AssetName { get; }

    public abstract string ObjectName { get; }

    /// <summary>Full names of the assets that this one refers to.</summary>
    public abstract IReadOnlyList<string> Links { get; }

    /// <summary>Lets assets that refer to each other find this one before it is filled.</summary>
    public abstract void Publish(EngineObject asset);

    /// <summary>
    /// The asset of this name in the same bundle, else in another open one. "name#part" names one object of an asset with
    /// several. None, with a warning, if there is no such asset.
    /// </summary>
    public abstract EngineObject? Find(string link, Type type);

    public T? Find<T>(string link) where T : EngineObject => Find(link, typeof(T)) as T;

    public abstract Shader? FindShader(string name);

    /// <summary>Loads all that the asset refers to, beside the main thread as far as possible; none if there is nothing to wait for.</summary>
    public abstract AsyncOperation? LoadLinks();

    /// <summary>Something in the asset's data doesn't fit the program.</summary>
    /// <param name="place">Where in the data.</param>
    /// <param name="problem">A sentence without its full stop.</param>
    public abstract void Report(int place, string problem);
}
