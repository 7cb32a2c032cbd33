namespace Engine;

/// <summary>
/// A typeface whose characters are drawn into a texture when they are first needed. What a font lacks is taken from the
/// built-in one, which has Latin and Chinese.
/// </summary>
[ScriptType("Engine.Font")]
public sealed partial class Font : EngineObject
{
    private const int MaxSize = 512;

    private readonly Typeface typeface;

    /// <summary>Makes a font from the bytes of a TrueType or OpenType file.</summary>
    /// <exception cref="InvalidDataException">The bytes are no font.</exception>
    public Font(ReadOnlySpan<byte> file)
        : this(Typeface.Read(file))
    {
    }

    private Font(Typeface typeface)
    {
        this.typeface = typeface;
        Name = typeface.Name;
    }

    /// <summary>Raised when all texture coordinates of a font have changed. Texts of the UI follow by themselves.</summary>
    public static event Action<Font>? TextureRebuilt;

    /// <summary>Latin, punctuation and Chinese.</summary>
    [ScriptMember]
    public static Font BuiltIn => field ??= new Font(Typeface.BuiltIn) { HideFlags = HideFlags.DontUnload };

    /// <summary>From the top of a line to its baseline, in whole pixels.</summary>
    public int Ascent(int size) => (int)MathF.Round(typeface.Ascent * size);

    /// <summary>From the baseline to the bottom of the line, in whole pixels.</summary>
    public int Descent(int size) => (int)MathF.Round(typeface.Descent * size);

    /// <summary>Draws characters ahead of their use.</summary>
    [ScriptMember]
    public void RequestCharacters(string text, int size, FontStyle style = FontStyle.Normal)
    {
        foreach (var rune in text.EnumerateRunes())
            TryGetGlyph(rune.Value, size, style, out _);
    }

    /// <summary>Finds a character. If no font has it, the answer is false and the glyph is an empty box.</summary>
    public bool TryGetGlyph(int character, int size, FontStyle style, out Glyph glyph)
    {
        size = Math.Clamp(size, 1, MaxSize);
        var key = (ulong)character << 32 | (uint)size << 2 | (uint)style;
        if (!glyphs.TryGetValue(key, out var entry))
            entry = Rasterize(key, character, size, style);
        glyph = entry.Glyph;
        return entry.IsFound;
    }
}
