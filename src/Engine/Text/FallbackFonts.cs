using SkiaSharp;

namespace Engine;

/// <summary>Finds characters that a font lacks: first in the built-in fonts, so that texts look the same on every machine, then in the system's.</summary>
internal static class FallbackFonts
{
    private static readonly Lazy<Typeface>[] BuiltIns =
    [
        new(() => Typeface.BuiltIn),
        .. new[] { "NotoSans-subset.ttf", "NotoSansThai-subset.ttf", "NotoSansSymbols2-subset.ttf", "NotoColorEmoji-subset.ttf" }
            .Select(name => new Lazy<Typeface>(() => Typeface.ReadResource(name))),
    ];

    /// <summary>Where each character was found; null if no font has it.</summary>
    private static readonly Dictionary<int, Typeface?> Found = [];

    /// <summary>The system's fonts, opened when they are first searched.</summary>
    private static readonly Dictionary<string, Typeface> SystemFaces = [];

    /// <summary>Plain fonts first.</summary>
    private static readonly Lazy<string[]> SystemFamilies = new(() => [.. SKFontManager.Default.FontFamilies.Order(StringComparer.Ordinal).OrderBy(Strangeness)]);

    public static Typeface? Find(int character)
    {
        if (!Found.TryGetValue(character, out var face))
            Found[character] = face = FindBuiltIn(character) ?? FindInSystem(character);
        return face;
    }

    internal static Typeface? FindBuiltIn(int character)
    {
        foreach (var face in BuiltIns)
        {
            if (face.Value.Has(character))
                return face.Value;
        }
        return null;
    }

    private static Typeface? FindInSystem(int character)
    {
        // Some systems know which font suits a character best; elsewhere all are searched.
        if (SKFontManager.Default.MatchCharacter(character) is { } match)
            return Open(match.FamilyName, match);
        foreach (var family in SystemFamilies.Value)
        {
            if (Open(family) is { } face && face.Has(character))
                return face;
        }
        return null;
    }

    private static Typeface? Open(string family, SKTypeface? known = null)
    {
        if (!SystemFaces.TryGetValue(family, out var face) && (known ?? SKFontManager.Default.MatchFamily(family)) is { } found)
            SystemFaces[family] = face = new Typeface(found);
        return face;
    }

    private static int Strangeness(string family) => !family.Contains("Sans") ? 2 : family.Contains("Mono") ? 1 : 0;
}
