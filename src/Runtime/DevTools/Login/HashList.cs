using System.Text;

namespace Brennik;

/// <summary>Reads the update server's lists of bundles, which have a name and a hash on each line.</summary>
internal static class HashList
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
            // A name may have blanks.
            var end = lines[i].LastIndexOf(' ');
            var isValid = end > 0 && Hash128.TryParse(lines[i].AsSpan(end + 1), out var hash) && lines[i][..end] is var name
                && SafePath.TryJoin("/bundles", name, out _) && !name.Contains("..") && hashes.TryAdd(name, hash);
            if (!isValid)
                throw new InvalidDataException($"line {i + 1} of the hash list is invalid");
        }
        return hashes;
    }
}
