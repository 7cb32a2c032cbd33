using System.Globalization;
using System.Numerics;
using System.Text;
using EmojiTextSpace;

namespace Runtime.Tests.Ui;

public sealed class EmojiTextTests : UiRuntimeTest
{
    private const string Table = "header\n1\tsmile\t1\t0.25\t0\t0.25\t0.25\t1\r\n\r\n2\tbig\t1\t0\t0\t0.25\t0.25\t2\n"
        + "3\tlong\t5\t0.25\t0.5\t0.25\t0.25\t4\n4\tfixed\t1\t0\t0\t0.25\t0.25\t9\n";

    private readonly EmojiText text;

    public EmojiTextTests()
    {
        EmojiText.BuildEmojiLookUp(Table);
        text = Ui.Add<EmojiText>(0, 0, 10, 10);
        text.FontSize = 20;
    }

    // One symbol for each quad: e emoji, a digit or ? for a button's number, A and B for line spans, f flash, . plain.
    [Theory]
    [InlineData("a[!b]c [no][abc", "a[b]c\u00a0[no][abc", "..............")]
    [InlineData("a<b", "a<b", "...")]
    [InlineData("<b>h\ni</b>", "<b>h\ni</b>", "..")]
    [InlineData("<b>hi", "<b>hi", ".....")]
    [InlineData("<button><7>g[big]</button>x<button>y</button>", "g%xy", "7e.?")]
    [InlineData("<line>a[big]a</line>-<line>b</line>", "a%a-b", "AeA.B")]
    [InlineData("</line></flash><line>a</line><flash>b</flash>", "ab", "Af")]
    [InlineData("[smile][fixed][long]", "<size=30>%</size>%%%%%%", "eeeeeee")]
    [InlineData("<Button>a", "<Button>a", ".........")]
    [InlineData("<size=9>a</s>[big]", "<size=9>a</s>%", ".............e")]
    [InlineData("<b><i></b></i>[big]", "<b><i></b></i>%", ".......e")]
    public void Markup_becomes_rich_text_with_attributes_on_the_right_quads(string markup, string parsed, string quads) =>
        Assert.Equal((parsed, quads), Parse(markup, 1000f));

    [Theory]
    [InlineData("hi\r\n<button><8><line>Game Master</line></button>: send me", "hi <\u2060button><\u20608><\u2060line>Game Master<\u2060/line><\u2060/button>: send me")]
    [InlineData("<size=200>a</size>\t\u2028\0b", "<\u2060size=200>a<\u2060/size> b")]
    [InlineData("[fixed] [big][!big] [fix[fixed]", "% [\u2060big][\u2060!big] [\u2060fix%")]
    [InlineData("[<size=99>]x</size> I <3 you >_<", "[\u2060<\u2060size=99>]x<\u2060/size> I <\u20603 you >_<\u2060")]
    [InlineData("</button></line>[", "<\u2060/button><\u2060/line>[\u2060")]
    [InlineData("0123456789012345678901234567890123456789012345678901234567890123456789", "012345678901234567890123456789012345678901234567890123456789…")]
    public void What_a_player_has_written_leaves_the_markup_around_it_alone(string written, string shown)
    {
        var (parsed, quads) = Parse($"<button><7>{StringUtil.PlainText("[big]", 10)}</button>{StringUtil.PlainText(written, 60, ["fixed"])}big]", 1000f);
        Assert.Equal($"[\u2060big]{shown}big]", parsed.Replace('\u00a0', ' '));
        Assert.Equal("777777" + string.Concat(shown.Select(static character => character == '%' ? 'e' : '.')) + "....", quads);
    }

    [Fact]
    public void A_letter_may_keep_its_paragraphs() =>
        Assert.Equal("Dear all\n\nbye\nPlum", StringUtil.PlainText("Dear  all\r\n\r\n\r\n\r\nbye\nPlum", 100, ["\n"]));

    [Theory]
    [InlineData("aaaaaa[long]b", 120f, "aaaaaa\n%%%%%b")]
    [InlineData("[long][long][long]", 120f, "%%%%%\n%%%%%\n%%%%%")]
    [InlineData("a[long]b", 120f, "a%%%%%b")]
    [InlineData("你好好[big][long]", 120f, "你好好%\n%%%%%")]
    [InlineData("a[long]", 40f, "a\n%%%%%")]
    public void A_long_emoji_moves_to_the_next_line_instead_of_wrapping(string markup, float width, string parsed) =>
        Assert.Equal(parsed, Parse(markup, width).Parsed);

    [Fact]
    public void A_larger_font_makes_the_rectangle_larger()
    {
        text.Content = "Hello world";
        Ui.Draw(Color.Black);
        var (before, width) = (text.Quads().Count(), text.RectTransform.Rect.Width);
        text.FontSize = 30;
        Ui.Draw(Color.Black);
        Assert.Equal(before, text.Quads().Count());
        Assert.InRange(text.RectTransform.Rect.Width, width * 1.4f, width * 1.6f);
    }

    /// <summary>As a chat bubble that is as large as its text.</summary>
    [Fact]
    public void A_layout_group_gives_it_no_wider_rows_than_it_takes_by_itself()
    {
        text.Content = "I have been standing here for an hour [smile] and nobody opens";
        var alone = text.RectTransform.Rect.Size;
        var bubble = Ui.Add<HorizontalLayoutGroup>(0, 0, 10, 10);
        bubble.ControlChildWidth = bubble.ControlChildHeight = true;
        Attach<ContentSizeFitter>(bubble).HorizontalFit = SizeFit.Preferred;
        bubble.GetComponent<ContentSizeFitter>()!.VerticalFit = SizeFit.Preferred;
        text.RectTransform.SetParent(bubble.Transform, keepWorldTransform: false);
        Frame.Run();
        Assert.Equal((alone, alone), (text.RectTransform.Rect.Size, bubble.RectTransform.Rect.Size));
        Assert.True(text.PreferredWidth > alone.X * 2f);
    }

    [Fact]
    public void The_table_loads_in_any_language_and_keeps_the_rows_before_a_bad_one()
    {
        var culture = CultureInfo.CurrentCulture;
        var commaCulture = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        (commaCulture.NumberFormat.NumberDecimalSeparator, commaCulture.NumberFormat.NumberGroupSeparator) = (",", ".");
        CultureInfo.CurrentCulture = commaCulture;
        var error = Record.Exception(() => EmojiText.BuildEmojiLookUp(Table + "5\tshort\t1"));
        CultureInfo.CurrentCulture = culture;
        Assert.StartsWith("Line 7", error?.Message);
        text.Content = "[smile]";
        UiMeshes.AssertNear(new Vector2(0.254f, 0.246f), text.Triangles()[0].Uv1.AsVector2());

        ProgramSettings.Reset();
        Assert.Equal("<line>[smile]", Parse("<line>[smile]", 100f).Parsed);
    }

    [Fact]
    public void A_wrong_number_of_cells_costs_no_more_than_a_line()
    {
        EmojiText.BuildEmojiLookUp("header\n1\thuge\t2000000000\t0\t0\t0.25\t0.25\t4\n");
        Assert.InRange(Parse("[huge]", 1000f).Parsed.Length, 100, 1000);
    }

    [Fact]
    public void The_mesh_has_strips_lines_and_flashes_and_the_shadow_spares_emoji()
    {
        Ui.Root.PixelPerfect = true;
        text.RectTransform.AnchoredPosition = new Vector2(0.3f, 0.3f);
        text.Content = "[long]<line>a[smile]b</line><flash>c</flash>";
        var quads = text.Quads();
        Assert.Equal("ee.e-.f-", string.Concat(quads.Select(KindOf)));
        Assert.All(text.Triangles(), vertex => Assert.Equal(Color32.White, vertex.Color));
        Assert.Equal(1.5f, quads[0].Bounds().Width / quads[1].Bounds().Width, 0.001f);
        Assert.Equal(quads[3].Bounds().Width, quads[3].Bounds().Height, 0.001f);
        Assert.Equal(quads[3].Bounds().Height, quads[0].Bounds().Height, 0.001f);
        UiMeshes.AssertNear(new Vector2(0.004f, 0.996f), quads[1][0].Uv1.AsVector2());
        Assert.Equal((quads[2].Bounds().Y, 1f), (quads[4].Bounds().Max.Y, MathF.Round(quads[4].Bounds().Height, 3)));

        Attach<EmojiTextShadow>(text);
        Assert.Equal(".-.f-", string.Concat(text.Quads().Where(quad => quad[0].Color.R == 0).Select(KindOf)));

        static char KindOf(UiVertex[] quad) => quad[0] switch
        {
            { Uv1.X: > 0f } => 'e',
            { Uv1.X: < 0f } => 'f',
            { Uv0: { X: 0f, Y: 0f } } => '-',
            _ => '.',
        };
    }

    [Theory]
    [InlineData(1f)]
    [InlineData(1.5f)]
    public void Only_button_spans_take_clicks_on_each_of_their_lines(float scale)
    {
        Attach<CanvasScaler>(Ui.Root).ScaleFactor = scale;
        var camera = new GameObject("camera").AddComponent<Camera>();
        (camera.Orthographic, camera.CullingMask) = (true, 0);
        (Ui.Root.Mode, Ui.Root.WorldCamera) = (CanvasMode.Camera, camera);
        var clicks = new List<string>();
        var behind = Attach<Button>(Ui.Add<Image>(0, 0, 320, 200));
        behind.Transform.SiblingIndex = 0;
        behind.Click.Add(() => clicks.Add("behind"));
        text.Content = "一<button><1>二二二二二二二二二 国</button>国<button><1>国</button><button><2>国</button>";
        text.AddClickListener((_, _) => clicks.Add("name"), 1);
        text.AddClickListener((_, _) => throw new InvalidOperationException("broken"), 2);
        var quads = text.Quads();
        Assert.Equal(200f, text.GetRectSize().X);

        foreach (var quad in (int[])[0, 3, 11, 12, 13, 14])
            UiScreen.Click(quads[quad].Bounds().Center.X * scale, quads[quad].Bounds().Center.Y * scale);
        Assert.Equal(["behind", "name", "name", "behind", "name"], clicks);
        Assert.Contains("broken", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void The_rectangle_fits_the_text_at_every_canvas_scale()
    {
        text.Content = "Illicit little lilies";
        foreach (var scale in (float[])[0.53f, 0.81f, 1.37f])
        {
            Ui.Root.GameObject.GetOrAddComponent<CanvasScaler>().ScaleFactor = scale;
            Assert.Equal(text.Content.Length, text.Quads().Length);
            Assert.Equal(1, text.Generator.Lines.Length);
        }
    }

    [Fact]
    public void A_text_has_its_size_before_it_is_first_shown()
    {
        var handle = EmojiTextUtil.AllocEmojiTextHandle();
        EmojiTextUtil.ReleaseEmojiTextHandle(handle);
        text.Content = "[smile]<line>a</line>";
        var window = AddInactive();
        var cell = EngineObject.Instantiate(text, window);
        cell.RectTransform.SizeDelta = Vector2.One;
        cell.Content = text.Content;
        Assert.Equal(text.GetRectSize(), cell.GetRectSize());
        cell.Content = text.Content += "[big]";
        Assert.Equal(text.GetRectSize(), cell.GetRectSize());
        Assert.Equal(text.PreferredWidth, EngineObject.Instantiate(text, window).PreferredWidth);
        EngineObject.DestroyNow(window.GameObject);
        Assert.Equal(handle, EmojiTextUtil.AllocEmojiTextHandle());
        EmojiTextUtil.ReleaseEmojiTextHandle(handle);
    }

    [Fact]
    public void Random_markup_is_shown_with_every_emoji_on_its_placeholder()
    {
        string[] pieces =
        [
            "<", ">", "[", "]", "/", "!", " ", "\n", "\t", "a", "中", "\ud83d", "\ude00", "\0", "<b>", "</b>", "<size=", "<size=2147483647>", "</size>", "</s>",
            "<color=red>", "</color>", "<button>", "<3>", "</button>", "<line>", "</line>", "<flash>", "</flash>", "[smile]", "[long]", "[big]", "<>", "</>",
        ];
        var random = new Random(1);
        text.IconScale = 1.5f;
        Attach<EmojiTextShadow>(text);
        var group = AddRichTextGroup();
        for (var round = 0; round < 1500; round++)
        {
            text.Content = string.Concat(random.GetItems(pieces, random.Next(30)));
            Assert.All(text.Triangles(), vertex => Assert.True(float.IsFinite(vertex.Position.LengthSquared()), text.Content));
            var parsed = Parse(text.Content, text.workingRowWidth);
            var generator = new TextGenerator();
            generator.Populate(parsed.Parsed, text.GetSettings(Vector2.Zero) with { VerticalOverflow = VerticalOverflow.Overflow });
            Assert.True(generator.VisibleCharacterCount == parsed.Quads.Length, text.Content);
            if (round % 10 != 0)
                continue;
            group.Clear();
            group.AddText(text.Content);
        }
    }

    // With a quadratic step these would run for many minutes.
    [Theory]
    [InlineData("<a>", "</b>")]
    [InlineData("<a>x", "</a>")]
    [InlineData("<button><", "[")]
    [InlineData("<line><button><1>中[long]", "\n")]
    public void Huge_messages_stay_within_the_vertex_limit(string head, string tail)
    {
        const int Repeats = 100_000;
        text.Content = new StringBuilder().Insert(0, tail, Repeats).Insert(0, head, Repeats).ToString();
        CanvasPass.Run();
        Assert.InRange(text.CanvasItem.Vertices.Count, EmojiText.MaxVertices, ushort.MaxValue);
    }

    [Theory]
    [InlineData(500, 150)]
    [InlineData(100, 4000)]
    public void A_message_of_huge_characters_leaves_room_in_the_glyph_atlas_for_other_texts(int size, int count)
    {
        var label = Ui.Add<Text>(0, 0, 300, 200);
        label.Font = text.Font = new Font(Typeface.BuiltIn);
        (label.FontSize, label.Content) = (20, "Health 生命");
        text.RectTransform.AnchoredPosition = new Vector2(1000f, 0f);
        Ui.Draw(Color.Black);
        var before = Ui.Target.Read().Rgba;

        var characters = Enumerable.Range('一', 20_000).Where(Typeface.BuiltIn.Has).Take(count).Select(code => (char)code);
        text.Content = $"<size={size}>{string.Concat(characters)}</size>";
        Ui.Draw(Color.Black);
        Assert.Equal(before, Ui.Target.Read().Rgba);
        Assert.Equal(count, text.Quads().Count(quad => quad.Bounds().Size.Length() > size / 4f));
        var version = label.Font.Version;
        RunSeconds(0.1f);
        Ui.Draw(Color.Black);
        Assert.Equal(version, label.Font.Version);
        EngineObject.DestroyNow(label.Font);
    }

    private RichTextGroup AddRichTextGroup()
    {
        var flow = Ui.Add<FlowLayoutGroup>(0, 0, 100, 100);
        flow.workingRowWidth = 100f;
        var group = Attach<RichTextGroup>(flow);
        group.textPrefab = Ui.Add<Text>(0, 0, 1, 1);
        return group;
    }

    private (string Parsed, string Quads) Parse(string markup, float width)
    {
        var setting = new EmojiTextSetting { fontSize = 20, emojiScale = 1.5f, bigEmojiScale = 1f, longEmojiScale = 1f, workingRowWidth = width, text = text };
        var handle = EmojiTextUtil.AllocEmojiTextHandle();
        var parsed = EmojiTextUtil.ParseText(markup, setting, handle);
        var quads = new StringBuilder();
        for (var quad = 0; EmojiTextUtil.TryGetNewIndex(handle, quad, out var position); quad++)
        {
            var isEmoji = EmojiTextUtil.TryGetEmojiInfo(handle, quad, out _);
            Assert.True(!isEmoji || parsed[position + EmojiTextUtil.GetLineOffset(handle, position)] == '%', markup);
            quads.Append(
                EmojiTextUtil.TryGetUnderLineIndex(handle, quad, out var line) ? (char)('A' + line)
                : isEmoji ? 'e'
                : EmojiTextUtil.TryGetButtonIndex(handle, quad, out var button) ? (button < 0 ? '?' : (char)('0' + button))
                : EmojiTextUtil.IsFlash(handle, quad) ? 'f' : '.');
        }
        EmojiTextUtil.ReleaseEmojiTextHandle(handle);
        return (parsed, quads.ToString());
    }
}
