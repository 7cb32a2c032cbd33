namespace Engine;

/// <summary>Tracks enabled text components and rebuilds them when their font's glyph atlas is repacked.</summary>
public static class FontTracker
{
    private static readonly Dictionary<Font, LinkedList<Text>> Texts = [];

    static FontTracker() => Font.TextureRebuilt += RebuildForFont;

    public static void Track(Text text)
    {
        Untrack(text);
        var font = text.UsedFont;
        if (!Texts.TryGetValue(font, out var users))
            Texts[font] = users = [];
        users.AddLast(text.FontUse);
        text.TrackedFont = font;
    }

    /// <returns>Whether the text was tracked.</returns>
    public static bool Untrack(Text text)
    {
        if (text.TrackedFont is not { } font)
            return false;
        text.TrackedFont = null;
        var users = Texts[font];
        users.Remove(text.FontUse);
        if (users.Count == 0)
            Texts.Remove(font);
        return true;
    }

    /// <summary>Marks every tracked text that uses this font for a rebuild.</summary>
    public static void RebuildForFont(Font font)
    {
        if (!Texts.TryGetValue(font, out var users))
            return;
        for (var use = users.First; use is not null; use = use.Next)
            use.Value.OnFontRebuilt();
    }
}
