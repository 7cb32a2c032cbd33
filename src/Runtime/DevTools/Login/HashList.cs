using System.Text;
using System.Text.RegularExpressions;

namespace Brennik;

/// <summary>Reads the update server's lists of bundles, which have a name and a hash on each line.</summary>
internal static partial class HashList
{
    /// <exception cref="InvalidDataException">A line is malformed, a name is listed twice, or it isn't a relative path without "..".</exception>
    public static Dictionary<string, Hash128> Parse(byte[] content)
    {
        var hashes = new Dictionary<string, Hash128>(StringComparer.Ordinal);
        var lines = Encoding.UTF8.GetString(content).TrimStart('\ufeff').Split('\n', StringSplitOptions.TrimEntries);
        for (var i = 0; i < lines.Length; i++)
        {
            if (lines[i].Length == 0)
                continue;
            var line = Line().Match(lines[i]).Groups;
            var isValid = Hash128.TryParse(line["hash"].Value, out var hash) && SafePath.TryJoin("/bundles", line["name"].Value, out _)
                && !line["name"].Value.Contains("..") && hashes.TryAdd(line["name"].Value, hash);
            if (!isValid)
                throw new InvalidDataException($"line {i + 1} of the hash list is invalid");
        }
        return hashes;
    }

    /// <summary>A name may have blanks, and what follows the hash doesn't count.</summary>
    [GeneratedRegex("^(?<name>.+?) (?<hash>[0-9a-fA-F]{32})( |$)")]
    private static partial Regex Line();
}
