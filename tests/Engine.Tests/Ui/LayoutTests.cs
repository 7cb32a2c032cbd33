using System.Numerics;

namespace Engine.Tests;

public sealed class LayoutTests : EngineTest
{
    private readonly RectTransform root;

    public LayoutTests()
    {
        root = (RectTransform)new GameObject("root", typeof(RectTransform)).Transform;
        root.SizeDelta = new Vector2(200, 100);
    }

    private RectTransform Child(float preferredWidth, float preferredHeight = 20f, float flexibleWidth = -1f)
    {
        var element = new GameObject("child").AddComponent<LayoutElement>();
        element.Transform.SetParent(root, keepWorldTransform: false);
        element.PreferredWidth = preferredWidth;
        element.PreferredHeight = preferredHeight;
        element.FlexibleWidth = flexibleWidth;
        return element.RectTransform;
    }

    private HorizontalLayoutGroup Row()
    {
        var row = root.GameObject.AddComponent<HorizontalLayoutGroup>();
        row.ControlChildWidth = row.ControlChildHeight = true;
        row.ExpandChildWidth = row.ExpandChildHeight = false;
        row.Spacing = 10;
        row.Padding = new Padding(5, 5, 3, 3);
        return row;
    }

    private static string Places(params RectTransform[] rects) => string.Join(' ', rects.Select(rect =>
        $"{rect.LocalPosition.X + rect.Rect.X + 100:0.#}+{rect.Rect.Width:0.#}"));

    [Fact]
    public void A_row_places_its_children_one_after_the_other()
    {
        var row = Row();
        var (a, b) = (Child(30), Child(50));
        Frame.Run();
        Assert.Equal("5+30 45+50", Places(a, b));
        Assert.Equal(50f - 3f - 20f, a.LocalPosition.Y + a.Rect.Y);
        row.ChildAlignment = Alignment.LowerRight;
        Frame.Run();
        Assert.Equal("105+30 145+50", Places(a, b));
        Assert.Equal(-50f + 3f, a.LocalPosition.Y + a.Rect.Y);
    }

    [Fact]
    public void Leftover_space_goes_to_flexible_children_and_a_shortage_is_shared()
    {
        Row().Padding = new Padding(5, 15, 3, 3);
        var (a, b) = (Child(30), Child(50, flexibleWidth: 1));
        Frame.Run();
        Assert.Equal("5+30 45+140", Places(a, b));
        root.SizeDelta = new Vector2(70, 100);
        Frame.Run();
        Assert.Equal("70+15 95+25", Places(a, b));
    }

    [Fact]
    public void Added_removed_and_ignored_children_update_the_layout()
    {
        Row();
        var (a, b, c) = (Child(30), Child(50), Child(20));
        b.GetComponent<LayoutElement>()!.IgnoreLayout = true;
        Frame.Run();
        Assert.Equal("5+30 45+20", Places(a, c));
        a.GameObject.SetActive(false);
        Frame.Run();
        Assert.Equal("5+20", Places(c));
        a.GameObject.SetActive(true);
        a.SiblingIndex = 2;
        Frame.Run();
        Assert.Equal("5+20 35+30", Places(c, a));
        EngineObject.Destroy(c.GameObject);
        Frame.Run();
        Frame.Run();
        Assert.Equal("5+30", Places(a));
    }

    [Fact]
    public void Sizes_travel_up_through_nested_groups_within_one_frame()
    {
        Row();
        root.GameObject.AddComponent<ContentSizeFitter>().HorizontalFit = SizeFit.Preferred;
        var inner = new GameObject("inner").AddComponent<VerticalLayoutGroup>();
        inner.ControlChildWidth = true;
        inner.Transform.SetParent(root, keepWorldTransform: false);
        var leaf = Child(70);
        leaf.SetParent(inner.Transform, keepWorldTransform: false);
        Frame.Run();
        Assert.Equal(80f, root.Rect.Width);
        leaf.GetComponent<LayoutElement>()!.PreferredWidth = 90;
        Frame.Run();
        Assert.Equal(100f, root.Rect.Width);
        Assert.Equal(90f, leaf.Rect.Width);
    }

    [Fact]
    public void A_group_that_leaves_its_children_their_sizes_follows_those_that_fit_themselves()
    {
        Row().ControlChildWidth = false;
        var (a, b) = (Child(30), Child(50));
        a.GameObject.AddComponent<ContentSizeFitter>().HorizontalFit = SizeFit.Preferred;
        b.SizeDelta = new Vector2(50, 20);
        Frame.Run();
        Assert.Equal("5+30 45+50", Places(a, b));
        a.GetComponent<LayoutElement>()!.PreferredWidth = 60;
        Frame.Run();
        Assert.Equal("5+60 75+50", Places(a, b));
    }

    [Theory]
    [InlineData(AspectMode.FitInParent, 200, 50)]
    [InlineData(AspectMode.EnvelopeParent, 400, 100)]
    [InlineData(AspectMode.WidthControlsHeight, 80, 20)]
    [InlineData(AspectMode.HeightControlsWidth, 240, 60)]
    public void A_rectangle_keeps_its_aspect_ratio(AspectMode mode, float width, float height)
    {
        var child = Child(0);
        child.SizeDelta = new Vector2(80, 60);
        var fitter = child.GameObject.AddComponent<AspectRatioFitter>();
        (fitter.AspectMode, fitter.AspectRatio) = (mode, 4f);
        Frame.Run();
        Assert.Equal(new Vector2(width, height), child.Rect.Size);
    }

    [Fact]
    public void A_row_of_portraits_follows_the_height_that_it_gives_them()
    {
        var row = Row();
        (row.ControlChildWidth, row.ExpandChildHeight) = (false, true);
        var (a, b) = (Child(0), Child(0));
        foreach (var portrait in (RectTransform[])[a, b])
        {
            portrait.SizeDelta = new Vector2(30, 30);
            var fitter = portrait.GameObject.AddComponent<AspectRatioFitter>();
            (fitter.AspectMode, fitter.AspectRatio) = (AspectMode.HeightControlsWidth, 0.5f);
        }
        Frame.Run();
        Assert.Equal("5+47 62+47", Places(a, b));
        root.SizeDelta = new Vector2(200, 46);
        LayoutPass.Rebuild(root);
        Assert.Equal("5+20 35+20", Places(a, b));
    }

    [Fact]
    public void A_background_covers_a_panel_that_grows_with_its_text()
    {
        Row();
        root.GameObject.AddComponent<ContentSizeFitter>().VerticalFit = SizeFit.Preferred;
        var background = Child(0);
        background.GetComponent<LayoutElement>()!.IgnoreLayout = true;
        var fitter = background.GameObject.AddComponent<AspectRatioFitter>();
        (fitter.AspectMode, fitter.AspectRatio) = (AspectMode.EnvelopeParent, 1f);
        Child(20, preferredHeight: 294);
        Frame.Run();
        Assert.Equal(new Vector2(300, 300), background.Rect.Size);
    }

    [Fact]
    public void The_highest_priority_wins_and_then_the_largest_size()
    {
        var first = root.GameObject.AddComponent<LayoutElement>();
        var second = root.GameObject.AddComponent<LayoutElement>();
        (first.PreferredWidth, second.PreferredWidth) = (30, 40);
        Assert.Equal(40f, LayoutSize.Preferred(root, 0));
        first.LayoutPriority = 5;
        Assert.Equal(30f, LayoutSize.Preferred(root, 0));
        first.MinWidth = 35;
        Assert.Equal(35f, LayoutSize.Preferred(root, 0));
    }

    [Fact]
    public void Resizing_a_plain_container_moves_the_children_after_it()
    {
        Row().ControlChildWidth = false;
        root.GetComponent<HorizontalLayoutGroup>()!.ControlChildHeight = false;
        var container = (RectTransform)new GameObject("container", typeof(RectTransform)).Transform;
        container.SetParent(root, keepWorldTransform: false);
        var next = Child(0);
        Frame.Run();
        container.SizeDelta = new Vector2(30, 20);
        Frame.Run();
        Assert.Equal("5+30 45+100", Places(container, next));
    }

    /// <summary>As a countdown in a long list, where each layout takes milliseconds.</summary>
    [Fact]
    public void A_text_with_new_content_makes_a_layout_only_if_its_size_has_changed()
    {
        var row = Row();
        var panel = new GameObject("panel").AddComponent<VerticalLayoutGroup>();
        panel.Transform.SetParent(row.Transform, keepWorldTransform: false);
        panel.ControlChildWidth = panel.ControlChildHeight = true;
        panel.ExpandChildWidth = panel.ExpandChildHeight = false;
        var clock = new GameObject("clock").AddComponent<Text>();
        clock.Transform.SetParent(panel.Transform, keepWorldTransform: false);
        var counter = clock.GameObject.AddComponent<PassCounter>();
        clock.Content = "09:59";
        Frame.Run();
        var (passes, width) = (counter.Passes, panel.RectTransform.Rect.Width);
        foreach (var content in new[] { "10:00", "10:01" })
        {
            clock.Content = content;
            Frame.Run();
        }
        Assert.Equal(passes, counter.Passes);

        // A script that has the panel laid out at once doesn't keep the row from following.
        clock.Content = "10:01:00";
        LayoutPass.Rebuild(panel.RectTransform);
        Frame.Run();
        Assert.True(panel.RectTransform.Rect.Width > width + 10f);
        clock.Content = "0";
        Frame.Run();
        Assert.True(panel.RectTransform.Rect.Width < width);
    }

    private sealed class PassCounter : UiBehaviour, ILayoutElement
    {
        public int Passes { get; private set; }

        float ILayoutElement.PreferredWidth => -1f;

        float ILayoutElement.PreferredHeight => -1f;

        void ILayoutElement.CalculateHorizontalInput() => Passes++;
    }
}
