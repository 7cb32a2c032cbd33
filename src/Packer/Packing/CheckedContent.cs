using System.Text;

namespace Packer;

/// <summary>
/// Hashes what the check of a bundle has to do with: its own data, the prefabs in it, the parents and shaders of its materials with
/// what those include, and the names of the objects that it refers to. As long as the hash is the same, so are the warnings.
/// </summary>
internal sealed class CheckedContent(DataCheck check)
{
    private readonly Dictionary<StoredAsset, string> hashes = [];

    public string HashOf(Bundle bundle) => Hash128.Of(string.Join('\n', bundle.AssetNames.Select(name => HashOf(bundle.FindFullName(name)!)))).ToString();

    /// <summary>Whether an object is read for the check of another one that refers to it.</summary>
    private static bool IsRead(StoredObject from, StoredObject target) =>
        target.Kind.Name == "template" || (from.Kind.Name == "material" && target.Kind.Name is "material" or "shader") || from.Kind.Name == "shader";

    private string HashOf(StoredAsset asset)
    {
        if (hashes.TryGetValue(asset, out var known))
            return known;
        var own = string.Concat(asset.Objects.Select(static stored => $"{stored.Kind.Name}\t{stored.Name}\t{stored.Checksum}\n"));
        // Where prefabs refer to each other in a circle, the one that was entered first counts with its own data.
        hashes[asset] = own;
        var text = new StringBuilder(own);
        foreach (var stored in asset.Objects)
        {
            foreach (var link in stored.LinkNames)
            {
                var target = check.Find(link);
                if (target.Objects.Exists(item => IsRead(stored, item)))
                    text.Append(HashOf(target));
                else
                    text.AppendJoin('\t', target.Objects.Select(static item => $"{item.Kind.Name} {item.Name}"));
                text.Append('\n');
            }
        }
        return hashes[asset] = Hash128.Of(text.ToString()).ToString();
    }
}
