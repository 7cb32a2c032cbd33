using System.Text;
using SkiaSharp;

namespace Engine;

/// <summary>Finds characters that a font lacks: first in the built-in fonts, so that texts look the same on every machine, then in the system's.</summary>
internal static class FallbackFonts
{
    private static readonly Lazy<Typeface>[] BuiltIns =
    [
        new(() => Typeface.BuiltIn),
        .. new[] { "NotoSans-subset.ttf", "NotoSansThai-subset.ttf", "NotoSansSymbols2-subset.ttf", "NotoSansSymbols-subset.ttf", "NotoColorEmoji-subset.ttf" }
            .Select(name => new Lazy<Typeface>(() => Typeface.ReadResource(name))),
    ];

    /// <summary>The system's font for each character that was searched; null if none has it.</summary>
    private static readonly Dictionary<Rune, Typeface?> Found = [];

    /// <summary>The system's fonts, opened when they are first searched.</summary>
    private static readonly Dictionary<string, Typeface> SystemFaces = [];

    /// <summary>Plain fonts first.</summary>
    private static readonly Lazy<string[]> SystemFamilies = new(() => [.. SKFontManager.Default.FontFamilies.Order(StringComparer.Ordinal).OrderBy(Strangeness)]);

    /// <summary>Finds a font with all of a character or grapheme cluster.</summary>
    public static Typeface? Find(ReadOnlySpan<char> text)
    {
        if (FindBuiltIn(text) is { } builtIn)
            return builtIn;
        Rune.DecodeFromUtf16(text, out var first, out _);
        if (!Found.TryGetValue(first, out var face))
            Found[first] = face = FindInSystem(first);
        return face?.Has(text) == true ? face : null;
    }

    internal static Typeface? FindBuiltIn(ReadOnlySpan<char> text)
    {
        foreach (var face in BuiltIns)
        {
            if (face.Value.Has(text))
                return face.Value;
        }
        return null;
    }

    private static Typeface? FindInSystem(Rune character)
    {
        // Some systems know which font suits a character best; elsewhere all are searched.
        if (SKFontManager.Default.MatchCharacter(character.Value) is { } match)
            return Open(match.FamilyName, match);
        foreach (var family in SystemFamilies.Value)
        {
            if (Open(family) is { } face && face.Has(character.Value))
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
