namespace Engine;

/// <summary>
/// The loader of one kind of asset: a worker thread decodes its bytes, then the main thread creates the object.
/// </summary>
/// <param name="name">The kind's name in a bundle's table of contents.</param>
/// <param name="type">The class of the objects, or their common base.</param>
internal abstract class AssetKind(string name, Type type)
{
    public string Name { get; } = name;

    public Type Type { get; } = type;

    /// <summary>Runs on any thread, several at a time. An exception is logged, and the asset is null.</summary>
    public abstract object Decode(byte[] content, AssetSource source);

    /// <summary>Runs on the main thread and does only what can't be done elsewhere.</summary>
    public abstract EngineObject Create(object decoded, AssetSource source);

    /// <summary>What <see cref="Decode"/> would return for the content that an object was made from, without decoding it again; null if that has to be.</summary>
    public virtual object? Reuse(EngineObject made) => null;

    /// <summary>Whether an object of this kind can be of that type; some kinds know their exact type only after loading.</summary>
    public bool Fits(Type wanted) => wanted.IsAssignableFrom(Type) || Type.IsAssignableFrom(wanted);
}

/// <inheritdoc/>
internal abstract class AssetKind<TDecoded, TAsset>(string name) : AssetKind(name, typeof(TAsset))
    where TDecoded : class
    where TAsset : EngineObject
{
    public sealed override object Decode(byte[] content, AssetSource source) => Read(content, source);

    public sealed override EngineObject Create(object decoded, AssetSource source) => Make((TDecoded)decoded, source);

    /// <inheritdoc cref="AssetKind.Decode"/>
    protected abstract TDecoded Read(byte[] content, AssetSource source);

    /// <inheritdoc cref="AssetKind.Create"/>
    protected abstract TAsset Make(TDecoded decoded, AssetSource source);
}
