namespace Engine;

/// <summary>The context of an asset that is being loaded; resolves its references to other assets.</summary>
internal abstract class AssetSource
{
    public abstract string AssetName { get; }

    public abstract string ObjectName { get; }

    /// <summary>Full names of the assets that this one refers to.</summary>
    public abstract IReadOnlyList<string> Links { get; }

    /// <summary>Registers the asset before it is deserialized, so that circular references resolve.</summary>
    public abstract void Publish(EngineObject asset);

    /// <summary>
    /// The asset of this name in the same bundle, else in another open one. "name#part" names one object of an asset with
    /// several. A shader may also be given by its name, which is the only way to refer to a built-in one. Returns null, with a
    /// warning, if there is no such asset.
    /// </summary>
    /// <param name="link">The name.</param>
    /// <param name="type">The class of the asset.</param>
    /// <param name="offset">The byte offset of the name in the data.</param>
    public EngineObject? Find(string link, Type type, int offset = 0) =>
        type == typeof(Shader) && FindShader(link).OrNull() is { } shader ? shader : FindAsset(link, type, offset);

    public T? Find<T>(string link, int offset = 0) where T : EngineObject => Find(link, typeof(T), offset) as T;

    public abstract Shader? FindShader(string name);

    protected abstract EngineObject? FindAsset(string link, Type type, int offset);

    /// <summary>Loads the asset's dependencies asynchronously; null if there is nothing to wait for.</summary>
    public abstract AsyncOperation? LoadLinks();

    /// <summary>Reports data that doesn't match the classes of this build.</summary>
    /// <param name="offset">The byte offset in the data.</param>
    /// <param name="problem">A sentence without its full stop.</param>
    public abstract void Report(int offset, string problem);
}
