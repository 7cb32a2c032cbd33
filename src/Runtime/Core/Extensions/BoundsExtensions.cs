/*
 * Extracts six numbers from a fixed text form by regex and builds the bounds from them; Parse
 * wraps TryParse and throws where that returns false.
 */
using System.Numerics;
using System.Text.RegularExpressions;

namespace Brennik;

/// <summary>Parses bounds from strings.</summary>
public static partial class BoundsExtensions
{
    public static Bounds Parse(string text) => TryParse(text, out var bounds) ? bounds : throw ValueText.ConversionError(nameof(Bounds), text);

    public static bool TryParse(string text, out Bounds bounds)
    {
        Span<float> v = stackalloc float[6];
        var isBounds = ValueText.TryParseGroups(Pattern(), text, v);
        // The slices follow the group order of the pattern: three center numbers, then three
        // extents.
        bounds = isBounds ? new Bounds(new Vector3(v[..3]), new Vector3(v[3..])) : default;
        return isBounds;
    }

    [GeneratedRegex(@"^Center: \((.*), (.*), (.*)\), Extents: \((.*), (.*), (.*)\)$")]
    private static partial Regex Pattern();
}
