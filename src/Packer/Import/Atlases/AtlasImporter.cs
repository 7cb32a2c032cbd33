namespace Packer;

/// <summary>Turns an ".atlas" file into a <see cref="SpriteAtlas"/> and the one texture that all its sprites share.</summary>
public sealed class AtlasImporter : Importer
{
    public override IReadOnlyList<string> Kinds { get; } = ["data", "texture"];

    public override IReadOnlyList<ImportedObject> Import(SourceFile file, BundleInputs inputs)
    {
        var layout = AtlasLayout.Of(file, inputs);
        string[] sprites = [.. layout.Rects.Keys.Select(image => image.AssetName)];
        var settings = new TextureSettings { Filter = layout.Settings.Filter, Wrap = TextureWrapMode.Clamp, MipMaps = false };
        return
        [
            new ImportedObject("data", file.Title, WriteAtlas(sprites), sprites),
            TextureImporter.Pack(file.Title, settings, layout.Image.Width, layout.Image.Height, layout.Image.Rgba),
        ];
    }

    private static byte[] WriteAtlas(string[] sprites)
    {
        var writer = new DataWriter();
        var start = writer.BeginObject();
        writer.Name(SavedType.ClassKey);
        writer.String(nameof(SpriteAtlas));
        writer.Name("sprites");
        writer.List(sprites.Length);
        foreach (var sprite in sprites)
            writer.String(sprite);
        writer.EndObject(start);
        return writer.ToBytes();
    }
}
