namespace Brennik;

/// <summary>Textures from bundles.</summary>
[ScriptType(MessageName = "Brennik.TexturePool")]
public sealed class TexturePool : AssetPool<TexturePool, Texture>
{
    [ScriptMember]
    public TexturePool() : base(new PoolRules("Texture", typeof(Texture))
    {
        CountErrorTag = "TextureCahce",
        WrongTypeError = "This asset: {0} is not a Texture",
        Extensions = [".png", ".jpg"],
        MaxLoadingCount = 3,
        ReleaseAfterFree = 15f,
        SweepInterval = 1f,
        MaxUnloadsPerSweep = 1,
        UnloadsObject = true,
    })
    {
    }

    /// <param name="assetID">The texture; ".png" may be left out.</param>
    /// <param name="complete">Gets the texture, or null if it can't be loaded; called synchronously if it is already loaded.</param>
    /// <param name="isSync">Completes within a frame if the files are on disk.</param>
    [ScriptMember]
    public void Load(AssetID assetID, Action<Texture?> complete, bool isSync = false) => LoadAsset(assetID, complete, isSync);

    /// <summary>How many textures load concurrently while the queue is short.</summary>
    [ScriptMember] public void SetMaxLoadingCount(int count) => MaxLoadingCount = count;
}
