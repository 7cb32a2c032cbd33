using System.Text;
using Scripting;

namespace Packer;

/// <summary>
/// Packs the scripts: a bundle for each folder, and a Lua table that tells which bundle holds which file. The game finds its
/// scripts by that table alone.
/// </summary>
internal sealed class ScriptPacker(GameFiles game, AssetKey key)
{
    private const string Folder = "LuaAssetBundle";
    private const string TableName = $"{Folder}/LuaAssetBundle.lua";
    private const string Extension = ".lua";

    /// <summary>The bundle for scripts directly in the script folder.</summary>
    private const string MainBundle = "main";

    /// <returns>The script bundles.</returns>
    public List<PackedBundle> Pack(OutputFolder packaged, OutputFolder download)
    {
        var bundles = new List<PackedBundle>();
        var root = Path.Join(game.Folder, game.Settings.Scripts);
        var files = Directory.Exists(root) ? Directory.GetFiles(root, $"*{Extension}", SearchOption.AllDirectories) : [];
        var names = files.Select(path => Path.GetRelativePath(root, path).Replace('\\', '/'))
            .Union(BaseScripts.Names, StringComparer.OrdinalIgnoreCase).Order(StringComparer.Ordinal).ToArray();
        // The client reads the table as ASCII, and the names stand in it between quotes.
        if (Array.Find(names, name => name.Any(character => character is < ' ' or > '~' or '"')) is { } invalid)
            throw new PackException($"{Path.Join(root, invalid)}: names of scripts are ASCII without quotes");
        CheckSyntax(files);
        var folders = names.GroupBy(FolderOf).OrderBy(folder => folder.Key, StringComparer.Ordinal);
        var table = new StringBuilder("return {\n  bundleInfos = {\n");
        foreach (var folder in folders)
        {
            var bundle = $"lua/{folder.Key}";
            var writer = new BundleWriter(bundle);
            foreach (var name in folder)
                writer.Add(AssetNameOf(name), "text", Path.GetFileNameWithoutExtension(name), Read(root, name));
            var content = writer.ToBytes();
            var hash = Hash128.Of(content);
            packaged.Put($"{GamePacker.BundleFolder}/{Folder}/{bundle}-{hash}", key.Encode(content));
            download.Put($"{Folder}/{bundle}-{hash}", content);
            download.Put($"{Folder}/{bundle}", content); // the developer login asks for it without its hash
            bundles.Add(new PackedBundle(bundle, hash, content.Length, []));

            table.Append($"    [\"{bundle}\"] = {{\n      hash = \"{hash}\",\n      deps = {{\n");
            foreach (var name in folder)
                table.Append($"        \"{AssetNameOf(name)}\",\n");
            table.Append("      },\n    },\n");
        }
        var text = Encoding.UTF8.GetBytes(table.Append("  },\n}\n").ToString());
        packaged.Put($"{GamePacker.BundleFolder}/{TableName}", key.Encode(text));
        download.Put(TableName, text);
        return bundles;
    }

    private static void CheckSyntax(string[] files)
    {
        if (files.Length == 0)
            return;
        using var state = new ScriptState(new NoScripts());
        var errors = new List<string>();
        foreach (var path in files.Order(StringComparer.Ordinal))
        {
            state["source"] = File.ReadAllBytes(path);
            // The chunk has no name, since Lua would shorten a long path.
            if (state.Run("""return (select(2, loadstring(source, "=")))""") is string error)
                errors.Add(error.StartsWith(':') ? path + error : $"{path}: {error}");
        }
        if (errors.Count > 0)
            throw new PackException(string.Join('\n', errors));
    }

    /// <summary>Every game gets the base scripts; a file of its own with the same name replaces one.</summary>
    private static byte[] Read(string root, string name)
    {
        var path = Path.Join(root, name);
        return File.Exists(path) ? File.ReadAllBytes(path) : BaseScripts.Read(name)!;
    }

    private static string FolderOf(string name) => name.Contains('/') ? name[..name.IndexOf('/')].ToLowerInvariant() : MainBundle;

    private static string AssetNameOf(string name) => $"assets/game/luabundle/{name}.bytes".ToLowerInvariant();

    private sealed class NoScripts : ScriptLoader
    {
        public override byte[]? Read(string name) => null;
    }
}
