namespace Engine;

/// <summary>Reads data assets: an object of saved fields and the name of the class.</summary>
internal sealed class DataAssetReader(byte[] data, AssetSource source) : LoadContext
{
    private readonly DataReader reader = new(data);

    /// <summary>The filled asset, not enabled yet.</summary>
    /// <exception cref="InvalidDataException">There is no such class.</exception>
    public DataAsset Read()
    {
        var name = reader.FindString(SavedType.ClassKey);
        if (TypeNames.Find(name ?? "", typeof(DataAsset)) is not { } type)
            throw new InvalidDataException(name is null ? $"it doesn't name its \"{SavedType.ClassKey}\"" : $"there is no data asset class '{name}'");
        var asset = (DataAsset)Activator.CreateInstance(type)!;
        asset.Name = source.ObjectName;
        source.Publish(asset);
        SavedType.Of(type).Read(reader, asset, this);
        return asset;
    }

    public override EngineObject? Follow(string link, Type type, int position) => source.Find(link, type, position - reader.Start);

    protected override void OnProblem(int position, string problem) => source.Report(position - reader.Start, problem);
}
