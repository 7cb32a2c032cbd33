using System.Numerics;

namespace Runtime.Tests.Ui;

public sealed class RichTextGroupTests : UiRuntimeTest
{
    [Theory]
    [InlineData(Alignment.UpperLeft, new[] { 40, 40, 40 }, "0,0 50,0 0,25")]
    [InlineData(Alignment.UpperLeft, new[] { 10, 150, 10 }, "0,0 0,25 0,50")]
    [InlineData(Alignment.LowerLeft, new[] { 40, 40, 40 }, "0,55 0,80 50,80")]
    [InlineData(Alignment.MiddleLeft, new[] { 40, 40, 40 }, "0,27.5 50,27.5 0,52.5")]
    public void A_flow_layout_wraps_its_children_into_rows(Alignment alignment, int[] widths, string corners)
    {
        var flow = Ui.Add<FlowLayoutGroup>(0, 0, 100, 100);
        (flow.ChildAlignment, flow.spacing) = (alignment, new Vector2(10f, 5f));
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
    public void Text_is_cut_into_pieces_that_fit_the_row(string text, string pieces)
    {
        var group = AddGroup<RichTextGroup>();
        group.AddText(text);
        var children = Enumerable.Range(0, group.Transform.ChildCount).Select(group.Transform.GetChild);
        Assert.Equal(pieces, string.Join('|', children.Select(child => child.GetComponent<Text>().OrNull()?.Content ?? "¶")));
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
