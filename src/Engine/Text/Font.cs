using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Engine;

/// <summary>
/// A dynamic font: glyphs are rasterized into an atlas on first use. Characters that its file lacks come from the built-in fonts
/// and those of the system.
/// </summary>
[ScriptType("Engine.Font")]
public sealed partial class Font : EngineObject
{
    /// <summary>The largest size at which glyphs are rasterized, in pixels; larger ones are magnified.</summary>
    internal const int MaxSize = 512;

    /// <summary>The variation selector for the narrow form of punctuation that is as wide as a Chinese character otherwise.</summary>
    internal const char NarrowSelector = '\ufe00';

    /// <summary>Fonts from this size on have lines of whole units. Smaller ones are for canvases in the world whose units are large.</summary>
    private const int MinRoundedSize = 8;

    private readonly Typeface typeface;

    /// <summary>Makes a font from the bytes of a TrueType or OpenType file.</summary>
    /// <exception cref="InvalidDataException">The bytes are not a font file.</exception>
    public Font(ReadOnlySpan<byte> file)
        : this(Typeface.Read(file))
    {
    }

    internal Font(Typeface typeface)
    {
        this.typeface = typeface;
        Name = typeface.Name;
    }

    /// <summary>Raised when all texture coordinates of a font have changed. Texts of the UI follow by themselves.</summary>
    public static event Action<Font>? TextureRebuilt;

    /// <summary>The font of texts that name none.</summary>
    [ScriptMember]
    public static Font BuiltIn => field = field.OrNull() ?? new Font(Typeface.BuiltIn) { HideFlags = HideFlags.DontUnload };

    /// <summary>Has a worker load the library that draws glyphs, which would hold up the frame with the first text.</summary>
    public static void LoadAhead() => Task.Run(static () => Typeface.ReadResource(Typeface.BuiltInFile).Rasterize("A", size: 16, FontStyle.Normal));

    /// <summary>From the top of a line to its baseline, in the units of the font size.</summary>
    public float Ascent(int size) => LineMetric(typeface.Ascent, size);

    /// <summary>From the baseline to the bottom of the line, in the units of the font size.</summary>
    public float Descent(int size) => LineMetric(typeface.Descent, size);

    /// <summary>Rasterizes characters into the atlas ahead of their use.</summary>
    [ScriptMember]
    public void RequestCharacters(string text, int size, FontStyle style = FontStyle.Normal)
    {
        for (int i = 0, length; i < text.Length; i += length)
        {
            length = GraphemeClusters.LengthAt(text, i, text.Length);
            TryGetGlyph(text.AsSpan(i, length), size, style, out _);
        }
    }

    /// <summary>Looks up a character's glyph. If no font has it, returns false and the missing-glyph box.</summary>
    public bool TryGetGlyph(int character, int size, FontStyle style, out Glyph glyph)
    {
        Span<char> text = stackalloc char[2];
        var length = (Rune.IsValid(character) ? new Rune(character) : Rune.ReplacementChar).EncodeToUtf16(text);
        return TryGetGlyph(text[..length], size, style, out glyph);
    }

    /// <summary>Looks up the glyph of a character or grapheme cluster.</summary>
    internal bool TryGetGlyph(ReadOnlySpan<char> text, int size, FontStyle style, out Glyph glyph)
    {
        size = Math.Max(size, 1);
        RetryFullResolution(size);
        var rasterSize = Math.Min(size, rasterLimit);
        var key = KeyOf(text, rasterSize, style);
        ref readonly var entry = ref CollectionsMarshal.GetValueRefOrNullRef(glyphs, key);
        if (Unsafe.IsNullRef(in entry))
            entry = ref Rasterize(key, text, rasterSize, style);
        glyph = rasterSize == size ? entry.Glyph : entry.Glyph.Magnified((float)size / rasterSize);
        return entry.IsFound;
    }

    private static float LineMetric(float ems, int size) => size < MinRoundedSize ? ems * size : MathF.Round(ems * size);
}
