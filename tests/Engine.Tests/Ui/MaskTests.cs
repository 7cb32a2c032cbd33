using System.Numerics;

namespace Engine.Tests;

public sealed class MaskTests : UiTest
{
    private static readonly Color32 Black = new(0, 0, 0, 255);
    private static readonly Color32 Red = new(255, 0, 0, 255);

    private Image Box(float x, float y, float width, float height, Component? parent = null)
    {
        var box = Add<Image>(x, y, width, height, parent);
        box.Color = Red.ToColor();
        return box;
    }

    [Fact]
    public void Nested_stencil_masks_show_their_intersection()
    {
        var outer = Box(0, 0, 100, 50);
        outer.GameObject.AddComponent<Mask>().ShowMaskGraphic = false;
        var inner = Box(50, 0, 100, 100, outer);
        inner.GameObject.AddComponent<Mask>().ShowMaskGraphic = false;
        Box(0, 0, 300, 200, inner);
        var behind = Box(10, 10, 20, 20, outer);
        var free = Box(200, 100, 20, 20);
        Draw(Color.Black);
        Assert.Equal((Red, Black, Black, Red, Red), (Pixel(75, 25), Pixel(40, 25), Pixel(75, 75), Pixel(20, 20), Pixel(210, 110)));
        outer.GetComponent<Mask>()!.Enabled = false;
        Draw(Color.Black);
        Assert.Equal((Red, Red), (Pixel(75, 75), Pixel(20, 20)));
    }

    [Fact]
    public void A_mask_masks_only_while_its_graphic_is_enabled()
    {
        var mask = Box(0, 0, 100, 100);
        mask.GameObject.AddComponent<Mask>().ShowMaskGraphic = false;
        Box(0, 0, 200, 100, mask);
        Draw(Color.Black);
        mask.Enabled = false;
        Draw(Color.Black);
        Assert.Equal((Red, Red), (Pixel(50, 50), Pixel(150, 50)));
        mask.Enabled = true;
        Draw(Color.Black);
        Assert.Equal((Red, Black), (Pixel(50, 50), Pixel(150, 50)));
    }

    [Fact]
    public void A_mask_added_to_a_visible_graphic_restores_the_stencil()
    {
        var first = Box(0, 0, 100, 100);
        var second = Box(200, 0, 100, 100);
        second.GameObject.AddComponent<Mask>();
        Box(-200, 0, 300, 100, second);
        Draw(Color.Black);
        first.GameObject.AddComponent<Mask>().ShowMaskGraphic = false;
        Draw(Color.Black);
        Assert.Equal((Black, Red), (Pixel(50, 50), Pixel(250, 50)));
    }

    [Theory]
    [InlineData("ENABLE_UI_CLIP")]
    [InlineData("ENABLE_CLIP_RECT_OLD_FENNIX")]
    public void The_particle_shader_obeys_a_rect_mask_under_its_clip_keywords(string keyword)
    {
        var box = Box(0, 0, 200, 100, Add<RectMask>(0, 0, 100, 100));
        box.Material = new Material(Shader.Find("Brennik/Particle"));
        box.Material.EnableKeyword(keyword);
        Draw(Color.Black);
        Assert.Equal((Red, Black), (Pixel(50, 50), Pixel(150, 50)));
    }

    [Fact]
    public void A_pooled_graphic_is_culled_by_where_it_is_placed_after_it_has_joined_a_rect_mask()
    {
        var mask = Add<RectMask>(0, 0, 100, 100);
        var cell = Box(10, 10, 20, 20, mask);
        Draw(Color.Black);
        cell.GameObject.SetActive(false);
        cell.Transform.SetParent(null);
        cell.RectTransform.AnchoredPosition = new Vector2(500, 500);
        cell.GameObject.SetActive(true);
        cell.Transform.SetParent(mask.Transform, keepWorldTransform: false);
        cell.RectTransform.AnchoredPosition = new Vector2(50, 50);
        Draw(Color.Black);
        Assert.Equal(Red, Pixel(55, 55));
    }

    [Fact]
    public void A_long_text_looks_like_its_parts_wherever_it_is_scrolled()
    {
        const int parts = 4;
        var mask = Add<RectMask>(20, 20, 200, 150);
        var content = Add<RectTransform>(0, 0, 200, 0, mask);
        string[] lines = [.. Enumerable.Range(0, 240).Select(static i => $"line {i * 7919}")];
        var whole = AddText(0f, lines);
        var height = whole.PreferredHeight;
        var pieces = lines.Chunk(lines.Length / parts).Select((piece, i) => AddText(-height / parts * i, piece)).ToArray();
        foreach (var scrolled in (float[])[150f, 400f, height / 2f, height])
        {
            content.AnchoredPosition = new Vector2(0f, scrolled);
            Check();
        }
        // The mask moves and the text stays where it is.
        mask.RectTransform.AnchoredPosition += Vector2.UnitY * 20f;
        content.AnchoredPosition -= Vector2.UnitY * 20f;
        Check();
        mask.RectTransform.SizeDelta = new Vector2(200f, 30f);
        Draw(Color.Black);
        mask.RectTransform.SizeDelta = new Vector2(200f, 170f);
        Check();
        // A script that scales a window by two factors leaves the third at 0.
        mask.Transform.LocalScale = new Vector3(1f, 1f, 0f);
        Check();

        Text AddText(float y, string[] shown)
        {
            var text = Add<Text>(0, 0, 200, 100, content);
            text.RectTransform.Pivot = Vector2.UnitY;
            text.RectTransform.AnchoredPosition = new Vector2(0f, y);
            (text.VerticalOverflow, text.Content) = (VerticalOverflow.Overflow, string.Join('\n', shown));
            text.RectTransform.SizeDelta = new Vector2(200f, text.PreferredHeight);
            return text;
        }

        void Check()
        {
            whole.Enabled = true;
            Array.ForEach(pieces, static piece => piece.Enabled = false);
            Draw(Color.Black);
            var image = Target.Read().Rgba;
            Assert.InRange(image.Count(static value => value is > 50 and < 255), 500, 100_000);
            whole.Enabled = false;
            Array.ForEach(pieces, static piece => piece.Enabled = true);
            Draw(Color.Black);
            Assert.Equal(Target.Read().Rgba, image);
        }
    }

    [Fact]
    public void Stencil_materials_follow_their_base_and_are_shared()
    {
        var mask = Box(0, 0, 100, 100);
        mask.GameObject.AddComponent<Mask>();
        var material = new Material(Graphic.DefaultMaterial);
        var (a, b) = (Box(0, 0, 50, 50, mask), Box(50, 0, 50, 50, mask));
        a.Material = b.Material = material;
        Draw(Color.Black);
        var used = a.CanvasItem.Material!;
        Assert.NotSame(material, used);
        Assert.Same(used, b.CanvasItem.Material);
        Assert.Same(used, a.ModifyMaterial(used));
        Assert.Same(used, a.ModifyMaterial(used));
        material.SetColor("_Color", new Color(0, 1, 0));
        a.Color = Color.White;
        Draw(Color.Black);
        Near(new Color32(0, 255, 0, 255), Pixel(20, 20));
        EngineObject.DestroyNow(a.GameObject);
        EngineObject.DestroyNow(b.GameObject);
        Assert.True(used == null);
    }

    [Fact]
    public void The_stencil_pop_of_a_mask_can_be_turned_off()
    {
        var mask = Box(0, 0, 100, 100);
        mask.GameObject.AddComponent<Mask>();
        Draw(Color.Black);
        Assert.Equal(2, Root.Batcher.Batches.Count);
        mask.CanvasItem.PopMaterial = null;
        Draw(Color.Black);
        Assert.Single(Root.Batcher.Batches);
        mask.GetComponent<Mask>()!.Enabled = false;
        mask.GetComponent<Mask>()!.Enabled = true;
        Draw(Color.Black);
        Assert.Equal(2, Root.Batcher.Batches.Count);
    }

    [Fact]
    public void Rectangular_masks_clip_to_their_intersection()
    {
        var outer = Add<RectMask>(10, 10, 50, 50);
        var inner = Add<RectMask>(20, 0, 100, 30, outer);
        var box = Box(-100, -100, 500, 500, inner);
        var events = new List<bool>();
        box.CullStateChanged = new WidgetEvent<bool>();
        box.CullStateChanged.Add(events.Add);
        Draw(Color.Black);
        Assert.Equal((Red, Black, Black, Black), (Pixel(35, 15), Pixel(25, 15), Pixel(35, 45), Pixel(65, 15)));
        outer.RectTransform.AnchoredPosition += new Vector2(100, 0);
        outer.RectTransform.SizeDelta = new Vector2(200, 200);
        Draw(Color.Black);
        Assert.Equal((Black, Red, Red), (Pixel(35, 15), Pixel(135, 15), Pixel(225, 35)));
        box.RectTransform.AnchoredPosition = new Vector2(500, 0);
        Draw(Color.Black);
        box.RectTransform.AnchoredPosition = Vector2.Zero;
        Draw(Color.Black);
        Assert.Equal([true, false], events);
        outer.Enabled = inner.Enabled = false;
        Draw(Color.Black);
        Assert.Equal(Red, Pixel(135, 150));
    }

    [Fact]
    public void The_clip_rectangle_moves_along_with_a_nested_canvas_that_has_a_scaler()
    {
        var nested = Add<Canvas>(0, 0, 100, 100);
        nested.GameObject.AddComponent<CanvasScaler>();
        Box(-100, -100, 500, 500, Add<RectMask>(10, 10, 20, 20, nested));
        Draw(Color.Black);
        Assert.Equal((Red, Black), (Pixel(15, 15), Pixel(65, 15)));
        nested.RectTransform.AnchoredPosition += new Vector2(50, 0);
        Draw(Color.Black);
        Assert.Equal((Black, Red), (Pixel(15, 15), Pixel(65, 15)));
    }

    [Fact]
    public void A_turned_mask_clips_to_its_own_rectangle_and_to_the_level_ones_around_it()
    {
        // A diamond with its corners at the middles of the edges of a square of 100, in a list that shows its lower half.
        var list = Add<RectMask>(0, 0, 300, 50);
        var mask = Add<RectMask>(50, 50, 71, 71, list);
        mask.RectTransform.Pivot = new Vector2(0.5f);
        mask.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 4f);
        var box = Box(-200, -200, 500, 500, mask);
        Draw(Color.Black);
        Assert.Equal((Red, Red, Black, Black, Black), (Pixel(50, 5), Pixel(10, 45), Pixel(10, 10), Pixel(90, 10), Pixel(50, 55)));
        mask.Transform.LocalScale = new Vector3(-1f, 1f, 1f);
        list.Enabled = false;
        Draw(Color.Black);
        Assert.Equal((Red, Red, Black, Black), (Pixel(50, 5), Pixel(50, 95), Pixel(10, 10), Pixel(90, 90)));
        mask.Transform.LocalRotation = Quaternion.Identity;
        Draw(Color.Black);
        Assert.Equal((Black, Red, Red), (Pixel(50, 5), Pixel(18, 18), Pixel(82, 82)));
        mask.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 4f);
        box.Transform.SetParent(Root.Transform);
        Draw(Color.Black);
        Assert.Equal(Red, Pixel(10, 10));
    }

    [Fact]
    public void Content_fades_at_the_soft_edges_of_a_list_also_where_its_cells_have_masks_of_their_own()
    {
        var list = Add<RectMask>(0, 0, 100, 100);
        list.Softness = new Vector2(0f, 40f);
        var plain = Box(0, 0, 20, 100, list);
        var cell = Add<RectMask>(30, 10, 20, 80, list);
        Box(0, -50, 500, 500, cell);
        Draw(Color.Black);
        Assert.Equal((Black, Black), (Pixel(40, 5), Pixel(60, 50)));
        for (var y = 12; y < 90; y += 7)
            Assert.InRange(Pixel(40, y).R, Pixel(10, y).R - 2, Pixel(10, y).R + 2);
        Assert.Equal(Red, Pixel(40, 50));
        Assert.InRange(Pixel(40, 12).R, 60, 190);
        Assert.False(plain.CanvasItem.IsCulled);
    }

    [Theory]
    [InlineData(30, 30)]
    [InlineData(40, 15)]
    [InlineData(70, 70)]
    public void A_soft_mask_fades_all_sides_and_corners_in_another_one_as_it_does_alone(float x, float y)
    {
        foreach (var parent in (RectMask?[])[null, Add<RectMask>(100, 0, 100, 100)])
        {
            var mask = Add<RectMask>(0, 0, 100, 100, parent);
            mask.Softness = new Vector2(x, y);
            Box(-20, -10, 130, 150, mask);
        }
        Draw(Color.Black);
        var image = Target.Read();
        for (var i = 0; i < 10_000; i++)
        {
            var red = (i / 100 * image.Width + i % 100) * 4;
            Assert.InRange(image.Rgba[red + 400], image.Rgba[red] - 16, image.Rgba[red] + 16);
        }
    }

    private sealed class Clipped : MaskableGraphic
    {
        public readonly List<(Rect, bool)> Reports = [];

        public override void SetClipRect(Rect clipRect, bool validRect) => Reports.Add((clipRect, validRect));
    }

    [Fact]
    public void A_clippable_gets_the_rectangle_on_registration_and_on_changes()
    {
        Root.GameObject.AddComponent<CanvasScaler>().ScaleFactor = 2f;
        var outer = Add<RectMask>(0, 0, 10, 10);
        var mask = Add<RectMask>(30, 0, 10, 10, outer);
        var clipped = Add<Clipped>(0, 0, 5, 5, mask);
        CanvasPass.Run();
        var (nothing, isValid) = clipped.Reports[^1];
        Assert.True(isValid && (nothing.Width <= 0f || nothing.Height <= 0f));
        outer.Enabled = false;
        CanvasPass.Run();
        Assert.Equal((new Rect(30 - 80, -50, 10, 10), true), clipped.Reports[^1]);
        var count = clipped.Reports.Count;
        CanvasPass.Run();
        Assert.Equal(count, clipped.Reports.Count);
        mask.Enabled = false;
        Assert.False(clipped.Reports[^1].Item2);
        mask.Enabled = true;
        CanvasPass.Run();
        Assert.True(clipped.Reports[^1].Item2);
    }
}
