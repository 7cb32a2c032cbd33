namespace Engine;

/// <summary>Knows which texts are in use, and has them built anew when the glyphs of their font have moved in its texture.</summary>
public static class FontTracker
{
    private static readonly Dictionary<Font, List<Text>> Texts = [];

    static FontTracker() => Font.TextureRebuilt += RebuildForFont;

    public static void Track(Text text)
    {
        var font = text.UsedFont;
        if (!Texts.TryGetValue(font, out var users))
            Texts[font] = users = [];
        if (!users.Contains(text))
            users.Add(text);
    }

    /// <returns>Whether the text was tracked.</returns>
    public static bool Untrack(Text text)
    {
        if (!Texts.TryGetValue(text.UsedFont, out var users) || !users.Remove(text))
            return false;
        if (users.Count == 0)
            Texts.Remove(text.UsedFont);
        return true;
    }

    /// <summary>Has every text in use that shows this font build itself anew.</summary>
    public static void RebuildForFont(Font font)
    {
        if (!Texts.TryGetValue(font, out var users))
            return;
        for (var i = 0; i < users.Count; i++)
            users[i].FollowFont();
    }
}
