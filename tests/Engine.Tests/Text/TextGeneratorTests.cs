using System.Numerics;

namespace Engine.Tests;

public sealed class TextGeneratorTests : EngineTest
{
    private readonly TextGenerator generator = new();

    private static TextSettings Settings(float width = 1000f, float height = 1000f) => new()
    {
        Font = Font.BuiltIn,
        FontSize = 20,
        Size = new Vector2(width, height),
    };

    [Theory]
    [InlineData("hello big world", 70, "hello |big |world")]
    [InlineData("hello\u00a0big", 60, "hello\u00a0|big")]
    [InlineData("far-off\u00adland -5", 50, "far-|off\u00ad|land |-5")]
    [InlineData("HP 10-20", 60, "HP |10-20")]
    [InlineData("all smile :-D", 90, "all smile |:-D")]
    [InlineData("HP/\u200b100", 40, "HP/\u200b|100")]
    [InlineData("天地玄黄宇宙", 65, "天地玄|黄宇宙")]
    [InlineData("天地玄，黄宇", 65, "天地|玄，黄|宇")]
    [InlineData("もうちょっと", 65, "もう|ちょっ|と")]
    [InlineData("回復・毒", 45, "回|復・|毒")]
    [InlineData("（天地）玄", 45, "（天|地）|玄")]
    [InlineData("abc天地", 60, "abc天|地")]
    [InlineData("ab marketplace", 70, "ab |market|place")]
    [InlineData("a\n\nb\n", 100, "a\n|\n|b\n|")]
    [InlineData("<size=40>天</size>地玄", 65, "<size=40>天</size>地|玄")]
    public void Lines_end_after_spaces_and_between_wide_characters(string text, float width, string expected)
    {
        Assert.True(generator.Populate(text, Settings(width)));
        Assert.Equal(expected, SplitIntoLines(text));
    }

    private string SplitIntoLines(string text)
    {
        var starts = generator.Lines.ToArray().Select(line => line.Start).Append(text.Length).ToArray();
        return string.Join('|', starts.Zip(starts.Skip(1), (from, to) => text[from..to]));
    }

    [Theory]
    [InlineData("hello\u00a0big\u00a0world", 70, "hello\u00a0|big\u00a0|world")]
    [InlineData("hello%%%%%", 90, "hello%%|%%%")]
    [InlineData("sold\u00a0at\u00a050%", 80, "sold\u00a0at\u00a0|50%")]
    public void Lines_of_chat_markup_end_at_no_break_spaces_and_emoji(string text, float width, string expected)
    {
        Assert.True(generator.Populate(text, Settings(width) with { IsChatMarkup = true }));
        Assert.Equal(expected, SplitIntoLines(text));
    }

    [Theory]
    [InlineData("a <b>x</b>\nb", true, 12)]
    [InlineData("a <b>x</b>\nb", false, 4)]
    [InlineData("<b>open", false, 7)]
    [InlineData("<any>x</any>\ty", false, 2)]
    [InlineData("a\u00a0𠀀", false, 4)]
    [InlineData("", true, 0)]
    public void Quads_count_characters_as_the_settings_say(string text, bool perCharacter, int expected)
    {
        generator.Populate(text, Settings() with { QuadPerCharacter = perCharacter });
        Assert.Equal(expected, generator.VisibleCharacterCount);
        Assert.Equal(0f, generator.Quads[^1].Width);
        Assert.Equal(expected + 1, generator.Quads.Length);
    }

    /// <summary>As in names and phone numbers that players copy.</summary>
    [Fact]
    public void Marks_of_the_writing_direction_are_not_drawn()
    {
        Assert.True(generator.Populate("\u202a+49\u202c\u2068\u200e30\u2069", Settings()));
        Assert.Equal(5, generator.Quads.ToArray().Count(static quad => quad.Width > 0f));
    }

    [Theory]
    [InlineData("👍🏽")]
    [InlineData("🇨🇳")]
    [InlineData("❤️")]
    [InlineData("👨‍👩‍👧")]
    [InlineData("🤷🏻‍♂️")]
    [InlineData("3️⃣")]
    [InlineData("👩🏽‍🚀")]
    [InlineData("🏴󠁧󠁢󠁥󠁮󠁧󠁿")]
    public void An_emoji_of_several_characters_is_one_glyph_in_its_own_colors(string emoji)
    {
        generator.Populate($"<color=red>{emoji}</color>", Settings() with { QuadPerCharacter = false, Color = new Color(0f, 0f, 0f, 0.5f) });
        Assert.Equal(emoji.Length, generator.VisibleCharacterCount);
        Assert.Equal(new Color32(255, 255, 255, 128), Assert.Single(generator.Quads.ToArray(), quad => quad.Width > 0f).Color);
        // As the rest of a text that is typed out.
        generator.Populate($"<color=#ff000000>{emoji}</color>", Settings());
        Assert.Equal(0, Assert.Single(generator.Quads.ToArray(), quad => quad.Width > 0f).Color.A);
        generator.Populate(emoji + emoji, Settings(30f));
        Assert.Equal(emoji.Length, generator.Lines[1].Start);
    }

    [Theory]
    [InlineData("น้ำ")]
    [InlineData("e\u0323\u0302")]
    [InlineData("\u1112\u1161\u11ab")]
    [InlineData("स्त्री")]
    [InlineData("ශ්‍රී")]
    public void Lines_never_end_inside_what_readers_see_as_one_character(string cluster)
    {
        generator.Populate(cluster + cluster, Settings(1f));
        Assert.Equal(cluster.Length, generator.Lines[1].Start);
        Assert.All(generator.Quads[1..cluster.Length].ToArray(), quad => Assert.True(quad.IsJoined));
    }

    [Theory]
    [InlineData('国', '\u0489')]
    [InlineData('x', '\u0336')]
    [InlineData('W', '\u0337')]
    [InlineData('8', '\u0335')]
    public void A_mark_that_fonts_do_not_attach_to_the_letter_is_centred_over_it(char character, char sign)
    {
        generator.Populate($"{character}{character}", Settings());
        var next = generator.Quads[1];
        generator.Populate($"{character}{sign}{character}", Settings());
        var (letter, mark) = (generator.Quads[0], generator.Quads[1]);
        Assert.True(mark.Width > 0f);
        Assert.Equal(letter.Left + letter.Width / 2, mark.Left + mark.Width / 2, 1f);
        Assert.Equal(next.Left, generator.Quads[2].Left);
    }

    [Fact]
    public void Tags_change_what_lies_between_them()
    {
        generator.Populate("a<color=#00ff00><size=40>a</size></color><color=red>a", Settings());
        var quads = generator.Quads.ToArray().Where(quad => quad.Width > 0).ToArray();
        Assert.Equal(Color32.White, quads[0].Color);
        Assert.Equal(new Color32(0, 255, 0, 255), quads[1].Color);
        Assert.InRange(quads[1].Height / quads[0].Height, 1.8f, 2.2f);
        Assert.Equal(Color32.White, quads[^1].Color);
    }

    [Fact]
    public void Sizes_are_known_without_laying_out_for_drawing()
    {
        var wide = generator.PreferredWidth("天地\n玄", Settings(10));
        Assert.Equal(40f, wide);
        var line = generator.PreferredHeight("天", Settings());
        Assert.InRange(line, 20f, 25f);
        Assert.Equal(line * 3, generator.PreferredHeight("天地玄黄宇宙", Settings(45, 1)), 2f);
        Assert.Equal(line, generator.PreferredHeight("天地玄黄宇宙", Settings(45) with { HorizontalOverflow = HorizontalOverflow.Overflow }));
    }

    /// <summary>The scales of small windows up to large ones, and of canvases in the world with large units.</summary>
    [Theory]
    [InlineData(14, 0.46875f)]
    [InlineData(14, 0.9375f)]
    [InlineData(19, 1.40625f)]
    [InlineData(31, 2.8f)]
    [InlineData(300, 2.8f)]
    [InlineData(2, 50f)]
    public void A_text_has_the_same_size_and_lines_at_every_scale(int fontSize, float scale)
    {
        const string text = "Weiterspielen: 12,345 little <b>willow</b>\tleaves\n你吃饭了吗？ กินข้าว e\u0323 x\u0336 half\u00adway 🍵";
        var settings = Settings() with { FontSize = fontSize, Alignment = Alignment.UpperRight, Pivot = Vector2.UnitY };
        var scaled = settings with { ScaleFactor = scale };
        var size = new Vector2(generator.PreferredWidth(text, settings), generator.PreferredHeight(text, settings));
        Assert.Equal(size, new Vector2(generator.PreferredWidth(text, scaled), generator.PreferredHeight(text, scaled)));

        for (var width = size.X; width > fontSize * 2f; width *= 0.93f)
        {
            var box = new Vector2(width, generator.PreferredHeight(text, settings with { Size = new Vector2(width, 0f) }));
            generator.Populate(text, settings with { Size = box });
            var lines = SplitIntoLines(text);
            generator.Populate(text, scaled with { Size = box });
            Assert.Equal(lines, SplitIntoLines(text));
            // Drawn on whole pixels, each character is where it was measured.
            Assert.All(generator.Quads.ToArray().Where(static quad => quad.Width == 0f), quad => Assert.Equal(quad.Start, quad.Left, 2f));
            Assert.All(generator.Quads.ToArray(), quad => Assert.True(float.IsInteger(quad.Left) && float.IsInteger(quad.Top)));
        }
    }

    [Fact]
    public void A_soft_hyphen_shows_only_where_a_line_ends_at_it()
    {
        foreach (var (width, shown) in new[] { (1000f, 8), (50f, 9), (1000f, 8) })
        {
            generator.Populate("half\u00adway\u00ads", Settings(width));
            Assert.Equal(shown, generator.Quads.ToArray().Count(static quad => quad.Width > 0f));
        }
    }

    [Theory]
    [InlineData("it’s “fine”… ×3", "")]
    [InlineData("„Deutsch“ · l’été", "")]
    [InlineData("“李小龙” has joined the guild…", "")]
    [InlineData("‘테스트’… 완료", "")]
    [InlineData("……", "……")]
    [InlineData("“100”，×3", "“”×")]
    [InlineData("他对她说“hello world”，it’s", "“”")]
    [InlineData("<color=#ffcc00><size=20>“青龙剑”</size></color>…", "“”…")]
    [InlineData("‘青龙剑’×3，‘玄铁盾’Lv.3，Ling’s", "‘’×‘’")]
    public void Punctuation_is_as_wide_as_a_Chinese_character_in_Chinese_text_alone(string text, string wide)
    {
        // Also in a Chinese font of the game's own.
        foreach (var font in new[] { Font.BuiltIn, new Font(Typeface.ReadResource("NotoSansCJKsc-subset.otf")) })
        {
            var layout = new TextLayout();
            layout.SetText(text, Settings() with { Font = font });
            Assert.Equal(wide, string.Concat(text.Where((c, i) => "‘’“”…·×".Contains(c) && layout.Characters[i].Advance == 20f)));
        }
    }

    [Fact]
    public void Text_is_aligned_on_whole_pixels_and_lines_that_do_not_fit_are_left_out()
    {
        var settings = Settings(101, 31) with { Alignment = Alignment.MiddleCenter, Pivot = new Vector2(0.5f) };
        generator.Populate("国\n国\n国", settings);
        Assert.Equal(1, generator.Lines.Length);
        var quad = generator.Quads[0];
        Assert.InRange(quad.Left + quad.Width / 2, -1.5f, 1.5f);
        Assert.InRange(quad.Top - quad.Height / 2, -2f, 2f);
        Assert.Equal(0.5f, MathF.Abs(quad.Left % 1f));
        generator.Populate("国\n国\n国", settings with { VerticalOverflow = VerticalOverflow.Overflow });
        Assert.Equal(3, generator.Lines.Length);
    }

    [Fact]
    public void The_same_text_costs_nothing_the_second_time()
    {
        var settings = Settings(200);
        Assert.Equal(0, Allocated(() => generator.Populate("天地 玄黄", settings)));
    }
}
