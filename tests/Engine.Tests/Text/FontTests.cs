namespace Engine.Tests;

public sealed class FontTests : EngineTest
{
    [Fact]
    public void The_built_in_font_has_Latin_and_Chinese()
    {
        foreach (var character in "aZ9é…•，。井灯笼庭院確認無需緩鑫")
            Assert.True(Font.BuiltIn.TryGetGlyph(character, 24, FontStyle.Normal, out _), character.ToString());
        Font.BuiltIn.TryGetGlyph('井', 24, FontStyle.Normal, out var wide);
        Assert.Equal(24, wide.Advance);
        Assert.False(Font.BuiltIn.TryGetGlyph('\u0e01', 24, FontStyle.Normal, out var missing));
        Assert.True(missing.Width > 0);
    }

    [Fact]
    public void The_built_in_font_comes_back_after_it_was_destroyed()
    {
        EngineObject.DestroyNow(Font.BuiltIn);
        Assert.False(Font.BuiltIn.IsDestroyed);
        Assert.True(Font.BuiltIn.TryGetGlyph('a', 24, FontStyle.Normal, out _));
    }

    [Fact]
    public void Growing_the_atlas_raises_TextureRebuilt()
    {
        using var stream = typeof(Font).Assembly.GetManifestResourceStream("BuiltInFont")!;
        var file = new byte[stream.Length];
        stream.ReadExactly(file);
        var font = new Font(file);
        var told = new List<Font>();
        Font.TextureRebuilt += told.Add;
        font.TryGetGlyph('天', 40, FontStyle.Normal, out var before);
        for (var c = '一'; told.Count == 0 && c < '龥'; c++)
        {
            font.TryGetGlyph(c, 60, FontStyle.Normal, out _);
            Font.RaiseRebuilt();
        }
        Font.TextureRebuilt -= told.Add;
        Assert.Same(font, Assert.Single(told));
        font.TryGetGlyph('天', 40, FontStyle.Normal, out var after);
        Assert.Equal(before.UvMin / 2, after.UvMin);
        Assert.Equal(before.Width, after.Width);
    }

    [Fact]
    public void Invalid_font_data_is_rejected() => Assert.Throws<InvalidDataException>(() => new Font("no font"u8));
}
