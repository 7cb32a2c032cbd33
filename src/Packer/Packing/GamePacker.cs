using System.Text;
using Brennik;

namespace Packer;

/// <summary>
/// Packs a game: the folder "packaged" comes with the program, the folder "download" is what a server offers. The same files
/// give the same bytes.
/// </summary>
public sealed class GamePacker
{
    internal const string BundleFolder = "AssetBundle";

    private const string VersionFile = "version.txt";

    private readonly AssetKey key;
    private readonly GameFiles game;
    private readonly OutputFolder packaged;
    private readonly OutputFolder download;
    private readonly PackState state;
    private readonly List<string> errors = [];

    private GamePacker(PackOptions options)
    {
        key = new AssetKey(options.AssetKey);
        game = new GameFiles(options.Game, PackSettings.Load(options.Game));
        packaged = new OutputFolder(Path.Join(options.Output, "packaged"));
        download = new OutputFolder(Path.Join(options.Output, "download"));
        state = new PackState(Path.Join(options.Output, "state.txt"));
    }

    /// <exception cref="PackException">Something can't be packed; the message has a line for each fault, with file, line and reason.</exception>
    public static PackResult Pack(PackOptions options)
    {
        // Otherwise the first import worker that asks for the main thread would become it.
        MainThread.Claim();
        return new GamePacker(options).Run();
    }

    private PackResult Run()
    {
        var entries = new List<PackState.Entry>();
        var made = new List<SourceFile>();
        foreach (var files in game.All.GroupBy(file => file.Bundle).OrderBy(files => files.Key, StringComparer.Ordinal))
        {
            var fingerprint = PackState.Fingerprint(files, game);
            if (state.Find(files.Key, fingerprint) is { } known && IsUpToDate(known.Bundle))
            {
                entries.Add(known);
                continue;
            }
            made.AddRange(files);
            if (Make(files.Key, [.. files]) is { } bundle)
                entries.Add(new PackState.Entry(fingerprint, bundle, []));
        }
        if (errors.Count > 0)
            throw new PackException(string.Join('\n', errors));
        new DataCheck(game).Run(made);
        foreach (var entry in entries)
            entry.Warnings.AddRange(game.WarningsOf(entry.Bundle.Name).Except(entry.Warnings).ToArray());

        var scripts = new ScriptPacker(game, key).Pack(packaged, download);
        CopyFiles();
        var bundles = entries.ConvertAll(entry => entry.Bundle);
        bundles.RemoveAll(bundle => bundle.Name == GameFiles.ProgramBundle);
        var version = WriteLists(bundles);
        DeveloperLists.Write(download, bundles, scripts);
        packaged.Finish();
        download.Finish();
        state.Save(entries);
        return new PackResult(bundles, made.DistinctBy(file => file.Bundle).Count(), version, [.. entries.SelectMany(entry => entry.Warnings), .. game.LeftOut]);
    }

    /// <summary>Whether the previous run's output files still exist; if so, they are kept.</summary>
    private bool IsUpToDate(PackedBundle bundle)
    {
        var exists = true;
        foreach (var (folder, file) in OutputsOf(bundle))
            exists &= folder.Keep(file, bundle.Size);
        return exists;
    }

    private PackedBundle? Make(string name, SourceFile[] files)
    {
        try
        {
            var (content, uses) = BundleBuilder.Build(name, files, game);
            var bundle = new PackedBundle(name, Hash128.Of(content), content.Length, uses);
            foreach (var (folder, file) in OutputsOf(bundle))
                folder.Put(file, content);
            return bundle;
        }
        catch (PackException e)
        {
            errors.Add(e.Message);
            return null;
        }
    }

    /// <summary>Server files have no hash in their names: clients append it as a query string.</summary>
    private IEnumerable<(OutputFolder Folder, string File)> OutputsOf(PackedBundle bundle)
    {
        if (bundle.Name == GameFiles.ProgramBundle)
        {
            yield return (packaged, bundle.Name);
            yield break;
        }
        if (!game.Settings.Download.Contains(bundle.Name))
            yield return (packaged, $"{BundleFolder}/{bundle.FileName}");
        yield return (download, bundle.Name);
    }

    private void CopyFiles()
    {
        var root = Path.Join(game.Folder, game.Settings.Files);
        if (!Directory.Exists(root))
            return;
        foreach (var path in Directory.EnumerateFiles(root, "*", SearchOption.AllDirectories))
            packaged.Put(Path.GetRelativePath(root, path).Replace('\\', '/'), File.ReadAllBytes(path));
    }

    /// <returns>The version text.</returns>
    private string WriteLists(List<PackedBundle> bundles)
    {
        var manifest = new BundleManifest(bundles.Select(bundle => (bundle.Name, bundle.Hash, AllUses(bundle, bundles))));
        var writer = new BundleWriter(game.Settings.Manifest);
        writer.Add(BundleManifest.AssetName, "manifest", BundleManifest.AssetName, manifest.ToBytes());
        var content = writer.ToBytes();
        var version = manifest.CalculateVersion();
        packaged.Put($"{BundleFolder}/{game.Settings.Manifest}", content);
        packaged.Put($"{BundleFolder}/{VersionFile}", version);
        download.Put(game.Settings.Manifest, content);
        download.Put(VersionFile, version);

        var sizes = new StringBuilder();
        foreach (var bundle in bundles)
            sizes.Append($"{bundle.Name} {bundle.Size}\n");
        download.Put("file_info.txt", sizes.ToString());
        packaged.Put("file_list.txt", string.Join('\n', packaged.Names));
        return version;
    }

    /// <summary>A bundle's transitive dependencies, in breadth-first order.</summary>
    private static string[] AllUses(PackedBundle bundle, List<PackedBundle> bundles)
    {
        var found = new List<string> { bundle.Name };
        for (var i = 0; i < found.Count; i++)
            found.AddRange(bundles.Find(other => other.Name == found[i])!.Uses.Except(found).ToArray());
        return [.. found.Skip(1)];
    }
}
