namespace Engine;

/// <summary>Knows which texts are in use, and has them built anew when the glyphs of their font have moved in its texture.</summary>
public static class FontTracker
{
    private static readonly Dictionary<Font, List<Text>> Texts = [];

    static FontTracker() => Font.TextureRebuilt += RebuildForFont;

    public static void Track(Text text)
    {
        Untrack(text);
        var font = text.UsedFont;
        if (!Texts.TryGetValue(font, out var users))
            Texts[font] = users = [];
        users.Add(text);
        text.TrackedFont = font;
    }

    /// <returns>Whether the text was tracked.</returns>
    public static bool Untrack(Text text)
    {
        if (text.TrackedFont is not { } font)
            return false;
        text.TrackedFont = null;
        var users = Texts[font];
        users.Remove(text);
        if (users.Count == 0)
            Texts.Remove(font);
        return true;
    }

    /// <summary>Has every text in use that shows this font build itself anew.</summary>
    public static void RebuildForFont(Font font)
    {
        if (!Texts.TryGetValue(font, out var users))
            return;
        for (var i = 0; i < users.Count; i++)
            users[i].OnFontRebuilt();
    }
}
