using System.Numerics;

namespace Runtime.Tests.Ui;

public sealed class RichTextGroupTests : UiRuntimeTest
{
    [Theory]
    [InlineData(Alignment.UpperLeft, new[] { 40, 40, 40 }, "0,0 50,0 0,25")]
    [InlineData(Alignment.UpperLeft, new[] { 10, 150, 10 }, "0,0 0,25 0,50")]
    [InlineData(Alignment.LowerLeft, new[] { 40, 40, 40 }, "0,45 0,70 50,70")]
    [InlineData(Alignment.MiddleLeft, new[] { 40, 40, 40 }, "0,22.5 50,22.5 0,47.5")]
    public void A_flow_layout_wraps_its_children_into_rows(Alignment alignment, int[] widths, string corners)
    {
        var flow = Ui.Add<FlowLayoutGroup>(0, 0, 100, 100);
        (flow.ChildAlignment, flow.spacing, flow.Padding) = (alignment, new Vector2(10f, 5f), new Padding(0, 0, 0, 10));
        var children = widths.Select(width => AddBox(flow, width)).ToArray();
        CanvasPass.Run();
        Assert.Equal(corners, string.Join(' ', children.Select(child => $"{child.OffsetMin.X},{0f - child.OffsetMax.Y}")));
    }

    [Fact]
    public void A_fitted_flow_layout_takes_the_size_of_its_rows_and_measures_new_children_on_demand()
    {
        var flow = Ui.Add<FlowLayoutGroup>(0, 0, 1, 1);
        (flow.workingRowWidth, flow.spacing) = (100f, new Vector2(10f, 5f));
        var fitter = Attach<ContentSizeFitter>(flow);
        fitter.HorizontalFit = fitter.VerticalFit = SizeFit.Preferred;
        for (var i = 0; i < 3; i++)
            AddBox(flow, 40);
        flow.UpdateLayoutHorizontal();
        Assert.Equal(40f, flow.LastRowWidth);
        CanvasPass.Run();
        Assert.Equal((new Vector2(100f, 45f), 30f), (flow.RectTransform.Rect.Size, flow.LastRowWidth));
    }

    // Each of these characters is 10 wide, and a row 100.
    [Theory]
    [InlineData("一二三四五六七八九十百千", "一二三四五六七八九|十百千")]
    [InlineData("一\n二", "一|¶|二")]
    [InlineData("<color=red>一二三四五六七八九十</color>百", "<color=red>一二三四五六七八九</color>|<color=red>十</color>百")]
    [InlineData("<b></b>", "")]
    [InlineData("一<二", "一<二")]
    [InlineData("<\u2060一二三四五六七八九十>", "<\u2060一二三四五六七八九|十>")]
    [InlineData("a very small marketplace", "a very small |marketplace")]
    public void Text_is_cut_into_pieces_that_fit_the_row(string text, string pieces)
    {
        var group = AddGroup<RichTextGroup>();
        group.AddText(text);
        var children = Enumerable.Range(0, group.Transform.ChildCount).Select(group.Transform.GetChild);
        Assert.Equal(pieces, string.Join('|', children.Select(child => child.GetComponent<Text>().OrNull()?.Content ?? "¶")));
    }

    [Fact]
    public void Spaces_between_pieces_and_blank_lines_stay()
    {
        var group = AddGroup<RichTextGroup>();
        group.AddText("Meet ");
        group.AddObject(AddBox(Ui.Root, 20).GameObject);
        group.AddText(" and <b>you </b>");
        group.AddText("a\n\nb");
        CanvasPass.Run();
        var places = Enumerable.Range(0, group.Transform.ChildCount).Select(i => (RectTransform)group.Transform.GetChild(i)).ToArray();
        var label = Ui.Add<Text>(0, 0, 100, 20);
        label.FontSize = 10;
        label.Content = "Meet\u00a0";
        Assert.Equal(label.PreferredWidth, places[1].OffsetMin.X);
        label.Content = "\u00a0and you\u00a0";
        Assert.Equal(label.PreferredWidth, places[3].OffsetMin.X - places[1].OffsetMax.X, 0.01f);
        var line = label.PreferredHeight;
        // The box makes its row 20 high.
        Assert.Equal(20f + line, places[3].OffsetMax.Y - places[^1].OffsetMax.Y, 0.01f);
    }

    [Theory]
    [InlineData(0.6f)]
    [InlineData(1.7f)]
    public void Pieces_fit_their_rows_at_any_scale_of_the_canvas(float scale)
    {
        Attach<CanvasScaler>(Ui.Root).ScaleFactor = scale;
        CanvasPass.Run();
        var group = AddGroup<RichTextGroup>();
        group.AddText("一二三四五 Every word of this text has to fit, 六七八九十百千万 and so do these.");
        CanvasPass.Run();
        for (var i = 0; i < group.Transform.ChildCount; i++)
            Assert.InRange(group.Transform.GetChild(i).GetComponent<Text>()!.PreferredWidth, 40f, 100f);
    }

    [Fact]
    public void A_group_without_a_working_width_wraps_at_its_own()
    {
        var group = AddGroup<RichTextGroup>();
        group.GetComponent<FlowLayoutGroup>()!.workingRowWidth = 0f;
        group.AddText("a very small marketplace\nb");
        CanvasPass.Run();
        Assert.Equal([0f, 0f, 0f], group.GetComponentsInChildren<Text>().Select(static piece => piece.RectTransform.OffsetMin.X));
    }

    [Theory]
    [InlineData(100f, 0f)]
    [InlineData(100f, 8f)]
    [InlineData(150f, 0f)]
    [InlineData(150f, 8f)]
    [InlineData(150f, 8f, Alignment.LowerLeft)]
    public void A_new_line_begins_at_the_left_whatever_is_in_the_row(float width, float spacing, Alignment alignment = Alignment.UpperLeft)
    {
        var group = AddGroup<RichTextGroup>();
        var flow = group.GetComponent<FlowLayoutGroup>()!;
        (flow.RectTransform.SizeDelta, flow.spacing, flow.ChildAlignment) = (new Vector2(width, 100f), new Vector2(spacing, 0f), alignment);
        foreach (var text in new[] { "一", "一二三", "一\n二", "一二三四五六" })
        {
            group.AddText(text);
            CanvasPass.Run();
            group.AddNewLine();
        }
        group.AddText("end");
        CanvasPass.Run();
        var pieces = group.GetComponentsInChildren<Text>();
        Assert.Equal(6, pieces.Length);
        Assert.All(pieces, static piece => Assert.Equal(0f, piece.RectTransform.OffsetMin.X));
        Assert.Equal(6, pieces.DistinctBy(static piece => piece.RectTransform.OffsetMax.Y).Count());
    }

    [Theory]
    [InlineData(Alignment.UpperCenter, 100f)]
    [InlineData(Alignment.UpperRight, 200f)]
    public void A_stretched_flow_layout_aligns_its_rows(Alignment alignment, float left)
    {
        var flow = Ui.Add<FlowLayoutGroup>(0, 0, 1, 1, Ui.Add<Image>(0, 0, 300, 100));
        (flow.RectTransform.AnchorMax, flow.RectTransform.SizeDelta, flow.ChildAlignment) = (Vector2.One, Vector2.Zero, alignment);
        var box = AddBox(flow, 100);
        CanvasPass.Run();
        Assert.Equal(left, box.OffsetMin.X);
    }

    [Fact]
    public void Clearing_pools_thirty_pieces_and_a_restart_empties_the_pool()
    {
        var group = AddGroup<RichTextGroup2>();
        var pool = new GameObject("pool").Transform;
        var returned = new List<GameObject>();
        RichTextGroup2.SetPool(pool, returned.Add);
        var icon = Ui.Add<Image>(0, 0, 20, 20).GameObject;
        group.AddObject(icon);
        for (var i = 0; i < 31; i++)
            group.AddText("a");
        group.Clear();
        Assert.Equal([icon], returned);
        Assert.Equal(30, pool.ChildCount);

        EngineObject.DestroyNow(pool.GetChild(29).GameObject);
        group.AddText("b");
        Assert.Equal(28, pool.ChildCount);
        ResetGame();
        group.AddText("c");
        Assert.Equal(28, pool.ChildCount);
    }

    private T AddGroup<T>() where T : RichTextGroupBase
    {
        var flow = Ui.Add<FlowLayoutGroup2>(0, 0, 100, 100);
        flow.workingRowWidth = 100f;
        var group = Attach<T>(flow);
        group.textPrefab = Ui.Add<Text>(0, 0, 1, 1);
        group.textPrefab.FontSize = 10;
        return group;
    }

    private RectTransform AddBox(Component parent, float width)
    {
        var box = Ui.Add<LayoutElement>(0, 0, 1, 1, parent);
        (box.PreferredWidth, box.PreferredHeight) = (width, 20f);
        return box.RectTransform;
    }
}
