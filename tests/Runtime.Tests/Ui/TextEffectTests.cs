using System.Numerics;

namespace Runtime.Tests.Ui;

public sealed class TextEffectTests : UiRuntimeTest
{
    private readonly Text text;

    public TextEffectTests()
    {
        text = Ui.Add<Text>(0, 0, 200, 100);
        text.FontSize = 20;
    }

    [Theory]
    [InlineData("step", Alignment.UpperLeft, "abc", "0 2 4")]
    [InlineData("letter", Alignment.UpperCenter, "abcde", "-4 -2 0 2 4")]
    [InlineData("letter", Alignment.UpperCenter, "a<b>b</b>c\nde", "-2 0 2 -1 1")]
    [InlineData("letter", Alignment.UpperRight, "abc ", "-4 -2 0")]
    [InlineData("letter", Alignment.UpperCenter, "a👍🏽b", "-2 0 2")]
    [InlineData("expand", Alignment.UpperLeft, "一👍🏽二三", "0 39 79 118")]
    [InlineData("expand", Alignment.UpperLeft, "一二三四", "0 40 80 120")]
    [InlineData("expand", Alignment.UpperCenter, "一二三四", "-60 -20 20 60")]
    [InlineData("expand but the last gap", Alignment.UpperLeft, "一二三四", "0 60 120 120")]
    public void Spacing_effects_move_the_glyphs(string effect, Alignment alignment, string content, string offsets)
    {
        (text.Content, text.Alignment) = (content, alignment);
        var before = GlyphCenters();
        if (effect == "step")
            Attach<TextSpacing>(text)._textSpacing = 2f;
        else if (effect == "letter")
            Attach<UILetterSpacing>(text).Spacing = 0.1f;
        else
            Attach<UITextExpand>(text).skips = effect == "expand" ? null : [-1];
        Assert.Equal(offsets, string.Join(' ', GlyphCenters().Zip(before, (after, start) => Maths.RoundToInt(after.X - start.X))));
    }

    /// <summary>As on a name plate, whose units are no pixels.</summary>
    [Fact]
    public void Letters_in_the_world_have_even_gaps()
    {
        Ui.Root.Mode = CanvasMode.World;
        (text.Content, text.FontSize) = ("abcd", 12);
        var before = GlyphCenters();
        Attach<UILetterSpacing>(text).Spacing = 0.1f;
        Assert.Equal("0 12 24 36", string.Join(' ', GlyphCenters().Zip(before, (after, start) => Maths.RoundToInt((after.X - start.X) * 10f))));
    }

    [Theory]
    [InlineData("一二三四五六", 1)]
    [InlineData("一二三四五\n六", 1)]
    [InlineData("一二三四五\n\n六", 2)]
    [InlineData("一\n六", 1)]
    [InlineData("👍🏽二三四五六", 1)]
    public void Vertical_text_starts_a_column_when_one_is_full_or_at_a_line_feed(string content, int lastColumn)
    {
        text.Content = content;
        Attach<VirticalText>(text).orientation = VirticalText.PosType.righTotLeft;
        var last = text.Quads().Select(quad => quad.Bounds()).Last(box => box.Width > 0f);
        // On whole pixels, so that it is sharp.
        Assert.Equal(Vector2.Round(last.Min), last.Min);
        Assert.InRange(Vector2.Distance(new Vector2(90f - 20f * lastColumn, 40f), last.Center), 0f, 0.75f);
    }

    [Fact]
    public void An_outline_surrounds_the_graphic_and_can_turn_grey()
    {
        var box = Ui.Add<Image>(20, 20, 20, 20);
        var outline = Attach<OutlineEX>(box);
        (outline.OutlineColor, outline.OutlineWidth) = (new Color(1f, 0f, 0f), 3);
        outline.RefreshOutLine();
        Ui.Draw(Color.Black);
        Assert.Equal([Color32.White, new(255, 0, 0, 255), new(0, 0, 0, 255)], [Ui.Pixel(30, 30), Ui.Pixel(18, 30), Ui.Pixel(15, 30)]);
        outline.SetGreyColor(true);
        Ui.Draw(Color.Black);
        Assert.InRange(Ui.Pixel(30, 41).G, 126, 129);
        outline.Enabled = false;
        Assert.Same(Graphic.DefaultMaterial, box.Material);
    }

    [Fact]
    public void An_outlined_text_keeps_its_glyphs_apart_when_another_material_draws_it()
    {
        var label = Ui.Add<Text>(0, 0, 100, 50);
        label.Content = "outline";
        Ui.Draw(Color.Black);
        var plain = Ui.Target.Read().Rgba;
        var outline = Attach<OutlineEX>(label);
        (outline.OutlineColor, outline.OutlineWidth) = (new Color(1f, 0f, 0f), 3);
        outline.RefreshOutLine();
        Ui.Draw(Color.Black);
        var outlined = Ui.Target.Read().Rgba;
        Assert.NotEqual(plain, outlined);
        label.Material = new Material(Graphic.DefaultMaterial.Shader);
        Ui.Draw(Color.Black);
        Assert.Equal(plain, Ui.Target.Read().Rgba);
        label.Material = outline.outlineMaterial;
        Ui.Draw(Color.Black);
        Assert.Equal(outlined, Ui.Target.Read().Rgba);
    }

    [Fact]
    public void A_snap_text_drops_empty_quads_and_hands_its_generator_on()
    {
        var first = Ui.Add<SnapText>(0, 0, 100, 100);
        first.Content = "a <b>b</b>";
        Assert.Equal(2, first.Quads().Length);
        var generator = first.Generator;
        first.Enabled = false;
        var second = Ui.Add<SnapText>(0, 0, 100, 100);
        Assert.Empty(second.Quads());
        Assert.Contains(generator, new[] { second.Generator, second.LayoutGenerator });
    }

    [Fact]
    public void Repacked_fonts_are_refreshed_after_a_quiet_second()
    {
        var batcher = new FontTextureReBuild();
        var font = new Font(Typeface.BuiltIn);
        var refreshed = new List<string>();
        batcher.SetRebuildCallback(refreshed.Add);
        batcher.SetIsOpen(true);
        batcher.SetCanRefresh(true);
        foreach (var newCharacters in (string[])["天地玄黄宇", "洪荒日月盈昃辰宿列张寒来暑往秋收冬藏", "", ""])
        {
            font.RequestCharacters(newCharacters, 500);
            RunSeconds(0.6f);
            batcher.Update();
            Assert.Equal(newCharacters.Length > 0 ? [] : [font.Name], refreshed);
        }
        batcher.SetIsOpen(false);
        EngineObject.DestroyNow(font);
    }

    [Fact]
    public void The_built_in_font_has_all_of_GB_2312()
    {
        var encoding = System.Text.CodePagesEncodingProvider.Instance.GetEncoding("gb2312")!;
        var cells = from row in Enumerable.Range(0xa1, 87) from cell in Enumerable.Range(0xa1, 94) select encoding.GetString([(byte)row, (byte)cell])[0];
        // The code page maps the standard's empty cells to private-use characters, and adds vertical forms and a few letters.
        var missing = cells.Where(character => character is < '\ue000' or >= '\uff00' && !Typeface.BuiltIn.Has(character));
        Assert.Equal("", string.Concat(missing.Except("ⅰⅱⅲⅳⅴⅵⅶⅷⅸⅹɑńňɡ")));
    }

    private Vector2[] GlyphCenters() => [.. text.Quads().Select(quad => quad.Bounds()).Where(box => box.Width > 0f).Select(box => box.Center)];
}
