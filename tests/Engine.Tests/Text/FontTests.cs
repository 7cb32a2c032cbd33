namespace Engine.Tests;

public sealed class FontTests : EngineTest
{
    [Fact]
    public void Built_in_fonts_have_what_people_type()
    {
        // The system's fonts would hide a gap.
        foreach (var character in "aZ9é…•，。井灯笼確認無需緩鑫玥璟喆堃旻珺囧䶮♥✓❤★한글ệїΩสぁ😀🌹🎉⚡".EnumerateRunes())
            Assert.True(FallbackFonts.FindBuiltIn(character.ToString()) is not null, character.ToString());
        Font.BuiltIn.TryGetGlyph('井', 24, FontStyle.Normal, out var wide);
        Assert.Equal(1f, wide.Advance);
        Assert.False(Font.BuiltIn.TryGetGlyph('\ue000', 24, FontStyle.Normal, out var missing));
        Assert.True(missing.Width > 0);
    }

    [Fact]
    public void Italics_lean_to_the_right()
    {
        Font.BuiltIn.TryGetGlyph('\'', 40, FontStyle.Normal, out var upright);
        Font.BuiltIn.TryGetGlyph('\'', 40, FontStyle.Italic, out var leaning);
        Assert.True(leaning.Left > upright.Left);
    }

    [Fact]
    public void Characters_that_no_built_in_font_has_come_from_the_system()
    {
        Assert.SkipWhen(!SkiaSharp.SKFontManager.Default.FontFamilies.Contains("DejaVu Sans"), "DejaVu Sans is not installed");
        Assert.True(FallbackFonts.FindBuiltIn("ش") is null);
        Assert.True(NewFont().TryGetGlyph('ش', 24, FontStyle.Normal, out _));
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
        var font = NewFont();
        var told = new List<Font>();
        Font.RaiseRebuilt(); // the events that earlier tests' fonts have left pending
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
    public void Glyphs_that_overflow_the_atlas_are_magnified_until_the_pressure_has_passed()
    {
        var font = NewFont();
        font.TryGetGlyph('W', 301, FontStyle.Normal, out var sharp);
        font.RequestCharacters(string.Concat(Enumerable.Range('一', 20_000).Where(Typeface.BuiltIn.Has).Take(300).Select(code => (char)code)), 512);
        font.TryGetGlyph('W', 301, FontStyle.Normal, out var magnified);
        Assert.Equal(sharp.Advance, magnified.Advance);
        Assert.InRange(magnified.Width, sharp.Width - 4, sharp.Width + 4);
        Assert.True(TexelsOf(magnified) < sharp.Width * 0.9f);

        for (var frame = 0; frame < 2000; frame++)
            Frame.Run();
        font.TryGetGlyph('W', 301, FontStyle.Normal, out var restored);
        Assert.Equal(sharp.Width, TexelsOf(restored), 0.1f);

        static float TexelsOf(Glyph glyph) => (glyph.UvMax.X - glyph.UvMin.X) * 4096f;
    }

    [Theory]
    [InlineData("ที", "ที่")]
    [InlineData("นำ", "น้ำ")]
    [InlineData("e\u0323", "e\u0323\u0302")]
    [InlineData("x\u0304", "x\u0304\u0301")]
    public void Marks_stand_above_each_other(string text, string textWithMark)
    {
        NewFont().TryGetGlyph(text, 40, FontStyle.Normal, out var lower);
        NewFont().TryGetGlyph(textWithMark, 40, FontStyle.Normal, out var higher);
        Assert.InRange(higher.Top, lower.Top + 3, lower.Top + 20);
        Assert.Equal(lower.Advance, higher.Advance);
    }

    [Fact]
    public void Nothing_that_players_write_fills_the_memory()
    {
        var font = NewFont();
        Assert.True(font.TryGetGlyph("a" + new string('\u0301', 500), 100, FontStyle.Normal, out var pile));
        Assert.InRange(pile.Height, 200, 500);
        var version = font.Version;
        foreach (var character in Enumerable.Range(0x2000, 14).Concat([0x2028, 0x2029]))
        {
            for (var size = 1; size <= 512; size++)
            {
                foreach (var style in Enum.GetValues<FontStyle>())
                    font.TryGetGlyph(character, size, style, out _);
            }
        }
        Assert.NotEqual(version, font.Version);
        // What is left of a glyph would show as specks around the next ones.
        Assert.DoesNotContain(font.Texture.ReadPixels(), static texel => texel.R > 0f);
    }

    [Fact]
    public void Invalid_font_data_is_rejected() => Assert.Throws<InvalidDataException>(() => new Font("no font"u8));

    [Fact]
    public void Type_1_fonts_which_have_no_tables_are_searched_like_others() => Assert.False(new Typeface(SkiaSharp.SKTypeface.Empty).Has('a'));

    private static Font NewFont() => new(Typeface.BuiltIn);
}
