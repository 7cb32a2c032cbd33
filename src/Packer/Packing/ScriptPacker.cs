using System.Text;
using Scripting;

namespace Packer;

/// <summary>
/// Packs the scripts: a bundle for each folder, and a Lua table that tells which bundle holds which file. The game finds its
/// scripts by that table alone.
/// </summary>
internal sealed class ScriptPacker
{
    /// <summary>The bundles' folder on the server, and the beginning of their names here. Other bundles have no capitals.</summary>
    public const string Folder = "LuaAssetBundle/";

    public const string Extension = ".lua";

    public const string TableName = $"{Folder}LuaAssetBundle.lua";

    /// <summary>The bundle for scripts directly in the script folder.</summary>
    private const string MainBundle = "main";

    private readonly GameFiles game;

    /// <summary>The names of all scripts, below the script folder, by their bundles.</summary>
    private readonly ILookup<string, string> names;

    /// <exception cref="PackException">A script has an impossible name.</exception>
    public ScriptPacker(GameFiles game)
    {
        this.game = game;
        var own = game.Scripts.Select(NameOf).ToArray();
        // The client reads the table as ASCII, and the names stand in it between quotes.
        if (Array.Find(own, static name => name.Any(static character => character is < ' ' or > '~' or '"')) is { } invalid)
            throw new PackException($"{Path.Join(game.Folder, game.Settings.Scripts, invalid)}: names of scripts are ASCII without quotes");
        // Every game gets the base scripts.
        names = own.Union(BaseScripts.Names, StringComparer.OrdinalIgnoreCase).Order(StringComparer.Ordinal).ToLookup(BundleOf);
    }

    public IEnumerable<string> Bundles => names.Select(static bundle => bundle.Key).Order(StringComparer.Ordinal);

    /// <param name="name">A script's path below the script folder.</param>
    public static string BundleOf(string name) =>
        $"{Folder}lua/{(name.Contains('/') ? name[..name.IndexOf('/')].ToLowerInvariant() : MainBundle)}";

    /// <summary>The name that the game knows a bundle by.</summary>
    public static string ShortName(string bundle) => bundle.StartsWith(Folder, StringComparison.Ordinal) ? bundle[Folder.Length..] : bundle;

    /// <exception cref="PackException">Some scripts have syntax errors; the message has a line for each.</exception>
    public void CheckSyntax(IEnumerable<string> bundles)
    {
        var files = bundles.SelectMany(game.FilesOf).ToArray();
        if (files.Length == 0)
            return;
        using var state = new ScriptState(new NoScripts());
        var errors = new List<string>();
        foreach (var file in files)
        {
            state["source"] = file.Read();
            // The chunk has no name, since Lua would shorten a long path.
            if (state.Run("""return (select(2, loadstring(source, "=")))""") is string error)
                errors.Add(error.StartsWith(':') ? file.FullPath + error : $"{file.FullPath}: {error}");
        }
        if (errors.Count > 0)
            throw new PackException(string.Join('\n', errors.Order(StringComparer.Ordinal)));
    }

    public PackState.Entry Make(string bundle, StagingFolder staging)
    {
        var inputs = new BundleInputs(bundle, game);
        inputs.AddOwnFiles();
        var own = game.FilesOf(bundle).ToDictionary(NameOf);
        var writer = new BundleWriter(ShortName(bundle));
        foreach (var name in names[bundle])
        {
            var file = own.GetValueOrDefault(name);
            var content = BaseScripts.Read(name);
            if (content is not null && file is not null)
                inputs.Warn(file, null, "the engine has a script of this name, which is loaded in its place: rename the file");
            // Messages to the author name the file by the object's name.
            writer.Add(AssetNameOf(name), "text", file?.Name ?? name, content ?? file!.Read());
        }
        return new PackState.Entry(staging.Add(bundle, writer, []), inputs, inputs, "", IsStaged: true);
    }

    /// <summary>
    /// The table. It also names the manifest that belongs to the scripts, so that a client gets both from one release, and the sizes of the
    /// bundles.
    /// </summary>
    public byte[] MakeTable(IEnumerable<PackedBundle> bundles, string manifest, IReadOnlyList<PackedBundle> assets)
    {
        var table = new StringBuilder("return {\n  bundleInfos = {\n");
        foreach (var bundle in bundles)
        {
            table.Append($"    [\"{ShortName(bundle.Name)}\"] = {{\n      hash = \"{bundle.Hash}\",\n      deps = {{\n");
            foreach (var name in names[bundle.Name])
                table.Append($"        \"{AssetNameOf(name)}\",\n");
            table.Append("      },\n    },\n");
        }
        table.Append($"  }},\n  manifest = \"{manifest}\",\n");
        AddSizes("packaged", assets.Where(bundle => !game.Settings.Download.Contains(bundle.Name)));
        AddSizes("download", assets.Where(bundle => game.Settings.Download.Contains(bundle.Name)));
        return Encoding.UTF8.GetBytes(table.Append("}\n").ToString());

        void AddSizes(string name, IEnumerable<PackedBundle> bundles)
        {
            table.Append($"  {name} = {{\n");
            foreach (var bundle in bundles)
                table.Append($"    [\"{bundle.Name}\"] = {bundle.Size},\n");
            table.Append("  },\n");
        }
    }

    private static string AssetNameOf(string name) => $"assets/game/luabundle/{name}.bytes".ToLowerInvariant();

    private string NameOf(SourceFile file) => file.Name[(game.Settings.Scripts.Length + 1)..];

    private sealed class NoScripts : ScriptLoader
    {
        public override byte[]? Read(string name) => null;
    }
}
