namespace Packer;

/// <summary>Imports the files of a bundle, several at a time, and writes them into one file.</summary>
internal static class BundleBuilder
{
    /// <returns>The bundle's bytes and the other bundles that it refers to.</returns>
    /// <exception cref="PackException">Some files can't be used; the message has a line for each.</exception>
    public static (byte[] Content, string[] Uses) Build(string name, IReadOnlyList<SourceFile> files, GameFiles game)
    {
        var errors = new List<string>();
        // Bakers create engine objects, which only the main thread may do.
        foreach (var file in files.Where(file => Importers.For(file) is BakeImporter))
            game.Baked[file] = Import(file);
        var imported = files.AsParallel().AsOrdered().Select(file => game.Baked.GetValueOrDefault(file) ?? Import(file)).ToArray();

        IReadOnlyList<ImportedObject> Import(SourceFile file)
        {
            try
            {
                return Importers.For(file).Import(file, game);
            }
            catch (Exception e)
            {
                // The libraries that parse foreign formats throw exceptions of any type on malformed files.
                lock (errors)
                    errors.Add(e is PackException ? e.Message : $"{file.FullPath}: {e.Message}");
                return [];
            }
        }

        if (errors.Count > 0)
            throw new PackException(string.Join('\n', errors.Distinct().Order(StringComparer.Ordinal)));

        var writer = new BundleWriter(name);
        var uses = new SortedSet<string>(StringComparer.Ordinal);
        for (var i = 0; i < files.Count; i++)
        {
            foreach (var item in imported[i])
            {
                writer.Add(files[i].AssetName, item.Kind, item.Name, item.Content, item.Links, item.IsPacked);
                uses.UnionWith(item.Links.Select(link => game.Find(link)!.Bundle));
                if (name == GameFiles.ProgramBundle)
                    WarnOfLinksIntoBundles(files[i], item, game);
            }
        }
        uses.Remove(name);
        uses.Remove(GameFiles.ProgramBundle);
        return (writer.ToBytes(), [.. uses]);
    }

    /// <summary>The program's assets are in no manifest, so nothing opens the bundles that they refer to.</summary>
    private static void WarnOfLinksIntoBundles(SourceFile file, ImportedObject item, GameFiles game)
    {
        foreach (var target in item.Links.Select(link => game.Find(link)!).Where(static target => target.Bundle != GameFiles.ProgramBundle))
            game.Warn(file, null, $"it is part of the program, so '{target.Name}' will be missing unless scripts have opened the bundle '{target.Bundle}'");
    }
}
