using System.Text;

namespace Packer;

/// <summary>Writes the files that the client's developer login and scene viewer expect on an update server.</summary>
internal static class DeveloperLists
{
    /// <param name="download">The server's folder.</param>
    /// <param name="bundles">The asset bundles.</param>
    /// <param name="scripts">The script bundles.</param>
    public static void Write(OutputFolder download, IReadOnlyList<PackedBundle> bundles, IReadOnlyList<PackedBundle> scripts)
    {
        download.Put("md5_list.txt", HashList(bundles));
        download.Put("LuaAssetBundle/lua_md5_list.txt", HashList(scripts));

        // A hash stands in for the build time, so that the same sources still give the same bytes.
        const int stampLength = 8;
        var hash = Hash128.Of(HashList(bundles) + HashList(scripts));
        download.Put("auto_build_time.txt", $"build {hash.ToString()[..stampLength]}");

        var table = new StringBuilder("return {\n  bundleInfos = {\n");
        foreach (var bundle in bundles)
        {
            var dependencies = string.Join(", ", bundle.Uses.Select(name => $"\"{name}\""));
            table.Append($"    [\"{bundle.Name}\"] = {{ hash = \"{bundle.Hash}\", size = {bundle.Size}, deps = {{ {dependencies} }} }},\n");
        }
        download.Put("AssetBundle.lua", table.Append("  },\n}\n").ToString());
    }

    private static string HashList(IEnumerable<PackedBundle> bundles) => string.Concat(bundles.Select(bundle => $"{ScriptPacker.ShortName(bundle.Name)} {bundle.Hash}\n"));
}
