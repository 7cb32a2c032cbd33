using System.Text;
using Brennik;

namespace Packer;

/// <summary>
/// Packs a game: the folder "packaged" comes with the program, the folder "download" is what a server offers. The same files
/// give the same bytes, whatever was packed before.
/// </summary>
public sealed class GamePacker : IDisposable
{
    internal const string BundleFolder = "AssetBundle";

    private const string VersionFile = "version.txt";

    private readonly AssetKey key;
    private readonly ListSigner signer;
    private readonly GameFiles game;
    private readonly ScriptPacker scripts;
    private readonly OutputFolder packaged;
    private readonly OutputFolder download;
    private readonly StagingFolder staging;
    private readonly PackState state;

    private GamePacker(PackOptions options)
    {
        key = new AssetKey(options.AssetKey);
        game = new GameFiles(options.Game, PackSettings.Load(options.Game));
        signer = new ListSigner(options.SigningKey, game);
        scripts = new ScriptPacker(game);
        staging = new StagingFolder(Path.Join(options.Output, "finished"));
        packaged = new OutputFolder(Path.Join(options.Output, "packaged"), staging);
        download = new OutputFolder(Path.Join(options.Output, "download"), staging);
        state = new PackState(Path.Join(options.Output, "state.txt"), game, options, staging);
    }

    /// <exception cref="PackException">Something can't be packed; the message has a line for each fault, with file, line and reason.</exception>
    public static PackResult Pack(PackOptions options)
    {
        // Otherwise the first import worker that asks for the main thread would become it.
        MainThread.Claim();
        using var turn = Lock(options.Output);
        using var packer = new GamePacker(options);
        return packer.Run();
    }

    public void Dispose()
    {
        signer.Dispose();
        game.Dispose();
    }

    /// <summary>Lets one run at a time write into an output folder. The others wait.</summary>
    internal static IDisposable Lock(string output)
    {
        var file = Path.Join(output, "lock");
        if (ProcessLock.Take(file, wait: 0) is { } free)
            return free;
        Log.Info($"Another run is packing into {output}; this one waits.");
        return ProcessLock.Take(file, wait: int.MaxValue)!;
    }

    private PackResult Run()
    {
        var entries = new SortedDictionary<string, PackState.Entry>(StringComparer.Ordinal);
        foreach (var entry in game.Bundles.Concat(scripts.Bundles).AsParallel().Select(FindCurrent).OfType<PackState.Entry>())
            entries.Add(entry.Bundle.Name, entry);
        var changedScripts = scripts.Bundles.Where(name => !entries.ContainsKey(name)).ToArray();
        var changed = game.Bundles.Where(name => !entries.ContainsKey(name)).ToArray();
        // This is quick, so a slip shows before the long work begins.
        scripts.CheckSyntax(changedScripts);
        staging.Clear(except: entries.Values.Where(static entry => entry.IsStaged).Select(static entry => entry.Bundle));
        try
        {
            var making = changedScripts.Select(name => Task.Run(() => scripts.Make(name, staging)));
            foreach (var entry in Task.WhenAll(making).GetAwaiter().GetResult())
                entries.Add(entry.Bundle.Name, entry);
            Make(changed, entries);
            var isUnchecked = changed.Length > 0 || !state.HasSameNames || game.Bundles.Any(name => entries[name].CheckedContent.Length == 0);
            if (isUnchecked)
                Check(entries, changed);
            foreach (var entry in entries.Values)
                Place(entry);
            var bundles = entries.Values.Select(static entry => entry.Bundle).Where(static bundle => !IsScript(bundle) && bundle.Name != GameFiles.ProgramBundle).ToList();
            var version = WriteLists(bundles, entries.Values.Select(static entry => entry.Bundle).Where(IsScript).ToList());
            var isChanged = entries.Values.Any(static entry => entry.IsStaged);
            if (isUnchecked || isChanged)
                state.Save(entries.Values);
            packaged.Finish();
            download.Finish();
            // Not earlier: if the run is interrupted, old files of the same names and sizes may still be there.
            if (isChanged)
                state.Save(entries.Values.Select(static entry => entry with { IsStaged = false }));
            staging.Clear();
            return new PackResult(bundles, changed.Length + changedScripts.Length, version, [.. entries.Values.SelectMany(WarningsOf), .. game.Warnings, .. signer.Warnings]);
        }
        catch (IOException)
        {
            // The disk may be full.
            staging.Clear();
            throw;
        }
    }

    private static bool IsScript(PackedBundle bundle) => bundle.Name.StartsWith(ScriptPacker.Folder, StringComparison.Ordinal);

    private static IEnumerable<string> WarningsOf(PackState.Entry entry) =>
        entry.Making.Warnings.Union(entry.Checking.Warnings).Order(StringComparer.Ordinal);

    /// <summary>What an earlier run has made, if the file is there and would come out the same.</summary>
    private PackState.Entry? FindCurrent(string name)
    {
        if (state.Find(name) is not { } entry)
            return null;
        var isThere = entry.IsStaged ? staging.Has(entry.Bundle) : OutputsOf(entry.Bundle).All(output => output.Folder.Has(output.File, entry.Bundle.Size));
        return isThere && entry.Making.AreCurrent(state.HasSameNames) ? entry : null;
    }

    private void Check(SortedDictionary<string, PackState.Entry> entries, string[] changed)
    {
        using var check = new DataCheck(game, entries.Values.ToDictionary(static entry => entry.Bundle.Name, PathOf));
        check.Run(entries, changed);
    }

    /// <summary>Makes bundles and adds them to the entries.</summary>
    private void Make(string[] names, SortedDictionary<string, PackState.Entry> entries)
    {
        var files = Array.ConvertAll(names, name => new BundleFile(name, game, staging));
        try
        {
            new BundleBuilder(game).Build(files);
        }
        finally
        {
            foreach (var file in files)
                file.Dispose();
        }
        foreach (var file in files)
        {
            if (file.Result is { } bundle)
                entries.Add(file.Name, new PackState.Entry(bundle, file.Inputs, new BundleInputs(file.Name, game, file.Inputs), "", IsStaged: true));
        }
        if (Array.TrueForAll(files, static file => file.Result is not null))
            return;
        // What is finished waits for the next run.
        state.Save(entries.Values);
        // A file that can't be read also fails the bundles that are baked from it.
        throw new PackException(string.Join('\n', files.SelectMany(static file => file.Errors).Distinct()));
    }

    private string PathOf(PackState.Entry entry)
    {
        var (folder, file) = OutputsOf(entry.Bundle).First();
        return entry.IsStaged ? staging.PathOf(entry.Bundle) : folder.PathOf(file);
    }

    /// <summary>
    /// Where a bundle goes. Clients ask the server for its plain name, with the hash as a query string. The other name is for those whose
    /// manifest is older than what is there now, once the next version has been copied over this one.
    /// </summary>
    private IEnumerable<(OutputFolder Folder, string File)> OutputsOf(PackedBundle bundle)
    {
        if (bundle.Name == GameFiles.ProgramBundle)
        {
            yield return (packaged, bundle.Name);
            yield break;
        }
        if (!game.Settings.Download.Contains(bundle.Name))
            yield return (packaged, $"{BundleFolder}/{bundle.FileName}");
        yield return (download, bundle.FileName);
        yield return (download, bundle.Name);
    }

    /// <summary>Puts a finished bundle into the output, or keeps it there.</summary>
    private void Place(PackState.Entry entry)
    {
        var source = staging.PathOf(entry.Bundle);
        var outputs = OutputsOf(entry.Bundle).ToArray();
        foreach (var (folder, file) in outputs)
        {
            if (!entry.IsStaged)
                folder.Keep(file);
            else if (IsScript(entry.Bundle) && folder == packaged)
                folder.Put(file, key.Encode(File.ReadAllBytes(source)));
            else if (file != outputs[^1].File)
                folder.Copy(file, source);
            else
                folder.Move(file, source);
        }
    }

    /// <summary>Copies the files that come with the program as they are, unless they are there already.</summary>
    private void CopyFiles()
    {
        var root = Path.Join(game.Folder, game.Settings.Files);
        foreach (var source in Directory.Exists(root) ? new DirectoryInfo(root).GetFiles("*", SearchOption.AllDirectories) : [])
        {
            var name = Path.GetRelativePath(root, source.FullName).Replace('\\', '/');
            // A copy has the time of its source.
            if (packaged.Has(name, source.Length) && File.GetLastWriteTimeUtc(packaged.PathOf(name)) == source.LastWriteTimeUtc)
                packaged.Keep(name);
            else
                packaged.Copy(name, source.FullName);
        }
    }

    /// <returns>The version text.</returns>
    private string WriteLists(List<PackedBundle> bundles, List<PackedBundle> scriptBundles)
    {
        CopyFiles();
        key.WriteTo(packaged);
        DeveloperLists.Write(download, bundles, scriptBundles);
        download.Put("file_info.txt", string.Concat(bundles.Select(static bundle => $"{bundle.Name} {bundle.Size}\n")));

        var byName = bundles.ToDictionary(static bundle => bundle.Name);
        var manifest = new BundleManifest(bundles.Select(bundle => (bundle.Name, bundle.Hash, AllUses(bundle, byName))));
        var writer = new BundleWriter(game.Settings.Manifest);
        writer.Add(BundleManifest.AssetName, "manifest", BundleManifest.AssetName, manifest.ToBytes());
        var content = writer.ToBytes();
        var version = manifest.CalculateVersion();
        var manifestName = $"{game.Settings.Manifest}-{Hash128.Of(content)}";
        // The package's own list tells the client that only signed ones may follow.
        var table = signer.Sign(scripts.MakeTable(scriptBundles, manifestName, bundles));
        // Clients look for the version first, then for the manifest, then for what that names: so these come in the opposite order.
        packaged.Put($"{BundleFolder}/{ScriptPacker.TableName}", key.Encode(table));
        packaged.Put($"{BundleFolder}/{game.Settings.Manifest}", content);
        packaged.Put($"{BundleFolder}/{VersionFile}", version);
        packaged.Put("file_list.txt", string.Join('\n', packaged.Names));
        download.Put(manifestName, content);
        download.Put(game.Settings.Manifest, content);
        download.Put(VersionFile, version);
        download.Put(ScriptPacker.TableName, table);
        return version;
    }

    /// <summary>A bundle's transitive dependencies, in breadth-first order.</summary>
    private static string[] AllUses(PackedBundle bundle, Dictionary<string, PackedBundle> bundles)
    {
        var found = new OrderedDictionary<string, bool> { { bundle.Name, true } };
        for (var i = 0; i < found.Count; i++)
        {
            foreach (var name in bundles[found.GetAt(i).Key].Uses)
                found.TryAdd(name, true);
        }
        return [.. found.Keys.Skip(1)];
    }
}
