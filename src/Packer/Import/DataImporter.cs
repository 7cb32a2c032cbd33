namespace Packer;

/// <summary>Turns scenes, prefabs, materials and data assets from text into the binary form.</summary>
public sealed class DataImporter(string kind) : Importer
{
    public override IReadOnlyList<string> Kinds { get; } = [kind];

    public override IReadOnlyList<ImportedObject> Import(SourceFile file, BundleInputs inputs)
    {
        var data = Parse(file).Data;
        return [new ImportedObject(kind, file.Title, data, Links(file, data, inputs))];
    }

    /// <summary>The text of a file whose data is packed as it is written; null for all others.</summary>
    internal static DataText? TextOf(SourceFile file) => Importers.For(file) is DataImporter ? Parse(file) : null;

    internal static DataText Parse(SourceFile file)
    {
        try
        {
            return DataText.Parse(file.Read());
        }
        catch (InvalidDataException e)
        {
            throw new PackException($"{file.FullPath}:{e.Message}");
        }
    }

    /// <summary>The files and shaders that the data names. A string that only looks like a reference just causes an early load.</summary>
    private static string[] Links(SourceFile file, byte[] data, BundleInputs inputs)
    {
        var texts = new HashSet<string>();
        Collect(new DataReader(data), "", texts);
        return [.. texts
            .Select(text => StoredSource.IsFileName(text) ? inputs.Find(text, file) : inputs.FindShader(text, file))
            .OfType<SourceFile>()
            .Where(other => other != file)
            .Select(other => other.AssetName)
            .Distinct()
            .Order(StringComparer.Ordinal)];
    }

    /// <summary>
    /// Adds the texts in a value, but not the asset name of an <see cref="Brennik.AssetID"/> and its like, which only says what to load when it
    /// is wanted.
    /// </summary>
    private static void Collect(DataReader data, string field, HashSet<string> texts)
    {
        if (data.Tag == DataTag.List)
        {
            for (var left = data.EnterList(); left > 0; left--)
                Collect(data, field, texts);
        }
        else if (data.Tag == DataTag.Object)
        {
            for (var end = data.EnterObject(); data.Position < end;)
                Collect(data, data.Name(), texts);
        }
        else if (data.String() is { } text && !field.EndsWith("assetName", StringComparison.OrdinalIgnoreCase))
        {
            texts.Add(text);
        }
    }
}
