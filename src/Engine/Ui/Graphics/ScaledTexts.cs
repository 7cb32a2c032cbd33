namespace Engine;

/// <summary>
/// Makes glyphs of the right size for texts in panels that were scaled, once the scale rests: an entrance or a zoom would need others in
/// each frame.
/// </summary>
internal static class ScaledTexts
{
    private const float RestSeconds = 0.1f;

    /// <summary>A panel that has shrunk away keeps its glyphs for the next time.</summary>
    private const float MinScale = 0.05f;

    /// <summary>For rounding errors only: where a button that swells and shrinks turns back, its scale hardly changes for a moment.</summary>
    private const float Tolerance = 0.00001f;

    private static readonly List<Text> Waiting = [];

    /// <param name="Scale">The scale at which the text is shown.</param>
    /// <param name="Since">When it came to that.</param>
    /// <param name="IsWaiting">Whether the text is in the list.</param>
    internal readonly record struct Note(float Scale, float Since, bool IsWaiting);

    public static bool IsSame(float scale, float other) => MathF.Abs(scale - other) <= other * Tolerance;

    /// <summary>Called with a text's place in the root canvas whenever it has moved there.</summary>
    public static void Watch(Text text, in Matrix4 placement)
    {
        var size = CanvasSpace.ScaleOf(placement);
        var scale = MathF.Max(size.X, size.Y);
        var note = text.ScaleNote;
        if (!IsSame(scale, note.Scale))
            note = note with { Scale = scale, Since = Time.UnscaledNow };
        // How large a canvas in the world is on the screen, its panels don't tell.
        if (!note.IsWaiting && NeedsOtherGlyphs(text, scale) && text.Canvas.OrNull()?.RootCanvas.EffectiveMode != CanvasMode.World)
        {
            note = note with { IsWaiting = true };
            Waiting.Add(text);
        }
        text.ScaleNote = note;
    }

    public static void Run()
    {
        for (var i = Waiting.Count - 1; i >= 0; i--)
        {
            var text = Waiting[i];
            var (scale, since, _) = text.ScaleNote;
            var isWanted = text.IsRunning && NeedsOtherGlyphs(text, scale);
            if (isWanted && Time.UnscaledNow - since < RestSeconds)
            {
                // A panel that waited at a small scale grows with ordinary glyphs, not with its tiny ones.
                if (text.GlyphScale < MathF.Min(scale, 1f))
                    text.GlyphScale = 1f;
                continue;
            }
            Waiting.RemoveAt(i);
            text.ScaleNote = text.ScaleNote with { IsWaiting = false };
            if (isWanted)
                text.GlyphScale = scale;
        }
    }

    private static bool NeedsOtherGlyphs(Text text, float scale) => scale > MinScale && !IsSame(scale, text.GlyphScale);
}
