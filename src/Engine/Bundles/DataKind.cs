/*
 * Builds a data asset on the main thread; the decoding step only hands the bytes on. AssetReader
 * goes over the record twice: FindClass looks for the class name, then SavedType fills the fields
 * of a new instance, with the reader itself as the context that follows links.
 */
namespace Engine;

/// <summary>Data assets: a record of saved fields and the name of the class.</summary>
internal sealed class DataKind() : AssetKind<byte[], DataAsset>("data")
{
    protected override byte[] Read(byte[] content, AssetSource source) => content;

    protected override DataAsset Make(byte[] decoded, AssetSource source) => new AssetReader(source).Read(decoded);

    private sealed class AssetReader(AssetSource source) : LoadContext
    {
        public DataAsset Read(byte[] data)
        {
            var reader = new DataReader(data);
            var name = FindClass(reader);
            if (TypeNames.Find(name ?? "", typeof(DataAsset)) is not { } type)
                throw new InvalidDataException(name is null ? $"it doesn't name its \"{SavedType.ClassKey}\"" : $"there is no data asset class '{name}'");
            var asset = (DataAsset)Activator.CreateInstance(type)!;
            asset.Name = source.ObjectName;
            // Published before its fields are read, because reading can follow links, and one of
            // them may lead back to this asset.
            source.Publish(asset);
            SavedType.Of(type).Read(reader, asset, this);
            // Enabled only now, when its saved fields have been read.
            asset.Enable();
            return asset;
        }

        public override EngineObject? Follow(string link, Type type) => source.Find(link, type);

        protected override void OnProblem(int place, string problem) => Log.Warning($"'{source.AssetName}': {problem}.");

        /// <summary>
        /// Null if the record has no class key; of several, the last one counts. The position is
        /// put back at the end, so that the second pass starts at the same record.
        /// </summary>
        private static string? FindClass(DataReader reader)
        {
            var start = reader.Position;
            string? name = null;
            for (var end = reader.EnterRecord(); reader.Position < end;)
            {
                if (reader.Name() == SavedType.ClassKey)
                    name = reader.Text();
                else
                    reader.Skip();
            }
            reader.Position = start;
            return name;
        }
    }
}
