using System.Numerics;

namespace Engine.Tests;

public sealed class CanvasTests : UiTest
{
    private static readonly Color Red = new(1, 0, 0);
    private static readonly Color Green = new(0, 1, 0);
    private static readonly Color Blue = new(0, 0, 1);

    private T Box<T>(float x, float y, float size, Color color, Component? parent = null) where T : Graphic
    {
        var box = Add<T>(x, y, size, size, parent);
        box.Color = color;
        return box;
    }

    [Fact]
    public void Batching_preserves_the_draw_order_of_overlapping_graphics()
    {
        // Two list cells, each with an icon over its background: two draws, not four.
        for (var cell = 0; cell < 2; cell++)
        {
            Box<Image>(cell * 60, 0, 50, Red);
            Box<RawImage>(cell * 60 + 10, 10, 20, Green).Texture = Texture2D.Gray;
        }
        Draw(Color.Black);
        Assert.Equal(2, Root.Batcher.Batches.Count);
        Near(new Color32(0, 128, 0, 255), Pixel(80, 20));

        // A background that covers an icon must be drawn after it.
        Box<Image>(75, 15, 30, Blue);
        Draw(Color.Black);
        Assert.Equal(3, Root.Batcher.Batches.Count);
        Near(new Color32(0, 0, 255, 255), Pixel(80, 20));
        Near(new Color32(0, 128, 0, 255), Pixel(72, 12));
    }

    [Fact]
    public void Order_follows_the_hierarchy_and_its_changes()
    {
        var first = Box<Image>(0, 0, 50, Red);
        Box<Image>(25, 0, 50, Blue);
        Draw(Color.Black);
        Near(new Color32(0, 0, 255, 255), Pixel(30, 10));
        first.Transform.SiblingIndex = 1;
        Draw(Color.Black);
        Near(new Color32(255, 0, 0, 255), Pixel(30, 10));
        var alone = first.GameObject.AddComponent<Canvas>();
        alone.OverrideSorting = true;
        alone.SortingOrder = -5;
        Draw(Color.Black);
        Near(new Color32(0, 0, 255, 255), Pixel(30, 10));
        Near(new Color32(255, 0, 0, 255), Pixel(10, 10));
        Assert.Same(alone, first.Canvas);
        EngineObject.DestroyNow(alone);
        Assert.Same(Root, first.Canvas);
        Draw(Color.Black);
        Near(new Color32(255, 0, 0, 255), Pixel(30, 10));
    }

    [Fact]
    public void Groups_fade_everything_below_them()
    {
        var outer = Box<Image>(0, 0, 50, Color.Clear).GameObject.AddComponent<CanvasGroup>();
        var inner = Box<Image>(0, 0, 50, Red, outer);
        inner.GameObject.AddComponent<CanvasGroup>().Alpha = 0.5f;
        Draw(Color.Black);
        Near(new Color32(188, 0, 0, 255), Pixel(10, 10));
        outer.Alpha = 0.5f;
        Draw(Color.Black);
        Near(new Color32(137, 0, 0, 255), Pixel(10, 10));
        inner.GetComponent<CanvasGroup>()!.IgnoreParentGroups = true;
        Draw(Color.Black);
        Near(new Color32(188, 0, 0, 255), Pixel(10, 10));
    }

    [Fact]
    public void A_camera_canvas_renders_the_same_image_as_an_overlay()
    {
        var text = Add<Text>(13.3f, 20.7f, 300, 60);
        text.Content = "灯笼 Lantern";
        text.FontSize = 30;
        Draw(Color.Black);
        var overlay = Target.Read().Rgba;
        var camera = new GameObject("UICamera").AddComponent<Camera>();
        (camera.TargetTexture, camera.ClearMode, camera.BackgroundColor) = (Target, CameraClear.Color, Color.Black);
        camera.Transform.SetPositionAndRotation(new Vector3(5, -8, 3), Rotations.Euler(new Vector3(20, 130, 0)));
        (Root.WorldCamera, Root.Mode) = (camera, CanvasMode.Camera);
        Frame.Run();
        var seen = Target.Read().Rgba;
        Assert.Contains(overlay, value => value > 200 && value < 255);
        for (var i = 0; i < seen.Length; i++)
            Assert.InRange(seen[i] - overlay[i], -4, 4);
    }

    /// <summary>Scripts make a window first, and then put it under their canvas.</summary>
    [Fact]
    public void A_canvas_in_a_window_keeps_its_layout_when_the_window_joins_the_screen()
    {
        var window = new GameObject("window", typeof(RectTransform)).Transform;
        var title = Box<Image>(10, 20, 50, Red, window);
        title.RectTransform.AnchorMax = new Vector2(0.5f);
        var layout = (title.RectTransform.AnchorMax, title.RectTransform.AnchoredPosition, title.RectTransform.SizeDelta);
        title.GameObject.AddComponent<Canvas>();
        Frame.Run();
        CanvasPass.Run();
        Assert.Equal(new Vector2(320, 200), title.RectTransform.Rect.Size);
        window.SetParent(Root.Transform, keepWorldTransform: false);
        Assert.Equal(layout, (title.RectTransform.AnchorMax, title.RectTransform.AnchoredPosition, title.RectTransform.SizeDelta));
        Assert.Equal(Vector3.One, title.Transform.LocalScale);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void A_popup_with_a_canvas_has_the_layout_of_its_prefab_and_what_scripts_set_before_it_joins_the_screen(bool keepsPlace, bool waits)
    {
        var camera = new GameObject("UICamera").AddComponent<Camera>();
        (camera.Orthographic, camera.Transform.Position) = (true, new Vector3(5, -300, 7));
        (Root.WorldCamera, Root.Mode, Root.ScaleFactor) = (camera, CanvasMode.Camera, 2f);
        var popup = (RectTransform)new GameObject("popup", typeof(RectTransform)).Transform;
        (popup.SizeDelta, popup.AnchoredPosition) = (new Vector2(60, 40), new Vector2(0, 20));
        popup.GameObject.AddComponent<Canvas>();
        Assert.Equal(new Vector2(320, 200), popup.Rect.Size);
        popup.SizeDelta = new Vector2(50, 30);
        if (waits)
            CanvasPass.Run();
        popup.SetParent(Root.Transform, keepsPlace);
        Assert.Equal((new Vector2(50, 30), new Vector2(0, 20), Vector3.One), (popup.Rect.Size, popup.AnchoredPosition, popup.LocalScale));
    }

    [Fact]
    public void A_name_plate_that_a_script_makes_stays_where_it_was_put()
    {
        var plate = (RectTransform)new GameObject("plate", typeof(RectTransform)).Transform;
        plate.Position = new Vector3(1, 2, 3);
        plate.GameObject.AddComponent<Canvas>().Mode = CanvasMode.World;
        Assert.Equal((new Vector3(1, 2, 3), new Vector2(100)), (plate.Position, plate.Rect.Size));
    }

    /// <summary>As the bars of a cut-scene that begins where the hero stands.</summary>
    [Fact]
    public void An_overlay_covers_the_screen_wherever_its_object_is_moved()
    {
        var scene = new GameObject("scene").Transform;
        var bars = new GameObject("bars", typeof(RectTransform)).Transform;
        bars.SetParent(scene);
        bars.GameObject.AddComponent<Canvas>();
        scene.SetPositionAndRotation(new Vector3(100, 7, 46), Rotations.Euler(new Vector3(0, 180, 0)));
        CanvasPass.Run();
        Assert.True(bars.Position.IsNear(new Vector3(160, 100, 0)));
        Assert.Equal(1f, Quaternion.Dot(bars.Rotation, Quaternion.Identity), 0.001f);
    }

    [Theory]
    [InlineData(0, 255)]
    [InlineData(7, 0)]
    public void A_nested_canvas_is_on_the_layer_of_its_root_unless_it_has_one_of_its_own(int layer, byte brightness)
    {
        const int UiLayer = 5;
        var camera = new GameObject("UICamera").AddComponent<Camera>();
        (camera.TargetTexture, camera.ClearMode, camera.BackgroundColor, camera.CullingMask) = (Target, CameraClear.Color, Color.Black, 1 << UiLayer);
        (Root.WorldCamera, Root.Mode) = (camera, CanvasMode.Camera);
        var popup = Add<Image>(10, 10, 20, 20).GameObject;
        popup.AddComponent<Canvas>().OverrideSorting = true;
        popup.Layer = layer;
        Frame.Run();
        Root.GameObject.Layer = UiLayer;
        Frame.Run();
        Assert.Equal(brightness, Pixel(20, 20).R);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_window_with_a_canvas_of_its_own_is_gone_once_it_is_closed(bool overrideSorting)
    {
        var window = Add<Canvas>(0, 0, 100, 100);
        window.OverrideSorting = overrideSorting;
        Box<Image>(0, 0, 50, Red, window);
        foreach (var isOpen in (bool[])[true, false, true, false])
        {
            window.GameObject.SetActive(isOpen);
            Frame.Run();
            Draw(Color.Black);
            Assert.Equal(isOpen ? 255 : 0, Pixel(10, 10).R);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Disabling_a_root_canvas_hides_the_nested_ones_and_leaves_their_layout_alone(bool overrideSorting)
    {
        AddEvents();
        var window = Add<Image>(10, 10, 20, 20);
        window.GameObject.AddComponent<Canvas>().OverrideSorting = overrideSorting;
        window.GameObject.AddComponent<GraphicRaycaster>();
        var clicks = 0;
        window.GameObject.AddComponent<Button>().Click.Add(() => clicks++);

        foreach (var isEnabled in (bool[])[true, false, true])
        {
            Root.Enabled = isEnabled;
            clicks = 0;
            Draw(Color.Black);
            Assert.Equal((new Vector2(10), new Vector2(20)), (window.RectTransform.AnchoredPosition, window.RectTransform.Rect.Size));
            Assert.Equal(isEnabled, Pixel(20, 20).R > 0);
            Click(20, 20);
            Assert.Equal(isEnabled ? 1 : 0, clicks);
        }
    }

    [Theory]
    [InlineData(0f, 2f)]
    [InlineData(1f, 0.5f)]
    [InlineData(0.5f, 1f)]
    public void A_scaler_fits_the_layout_to_the_screen(float match, float scale)
    {
        var scaler = Root.GameObject.AddComponent<CanvasScaler>();
        (scaler.ScaleMode, scaler.ReferenceResolution, scaler.Match) = (ScaleMode.ScaleWithScreenSize, new Vector2(160, 400), match);
        Assert.Equal(scale, Root.ScaleFactor, 0.0001f);
        Assert.Equal(new Vector2(320, 200) / Root.ScaleFactor, Root.RectTransform.Rect.Size);
        Screen.Report(640, 200, false);
        Frame.Run();
        Assert.Equal(640 / Root.ScaleFactor, Root.RectTransform.Rect.Width);
        scaler.Expand = true;
        Assert.Equal(0.5f, Root.ScaleFactor);
    }

    private sealed class Counted : Image
    {
        public int Builds;

        protected override void PopulateMesh(UiMeshBuilder mesh)
        {
            Builds++;
            base.PopulateMesh(mesh);
        }
    }

    [Fact]
    public void A_steady_canvas_costs_nothing()
    {
        var boxes = Enumerable.Range(0, 50).Select(i => Box<Counted>(i * 5, 0, 4, Red)).ToArray();
        Add<Text>(0, 50, 200, 50).Content = "steady";
        CanvasPass.Run();
        var changes = CanvasPass.ChangeCount;
        Assert.Equal(0, Allocated(CanvasPass.Run));
        Assert.Equal(changes, CanvasPass.ChangeCount);

        // Moving needs no rebuild, and repeated dirtying causes only one.
        boxes[0].RectTransform.AnchoredPosition += Vector2.One;
        boxes[1].Color = Green;
        boxes[1].MarkAllDirty();
        CanvasPass.Run();
        Assert.Equal((1, 2, 1), (boxes[0].Builds, boxes[1].Builds, boxes[2].Builds));

        // Nor do draw calls that come and go, as in a list that is scrolled.
        var icon = Add<RawImage>(0, 0, 50, 50);
        icon.Texture = Texture2D.Gray;
        var group = icon.GameObject.AddComponent<CanvasGroup>();
        var (without, with) = (0, 0);
        Assert.Equal(0, Allocated(() =>
        {
            group.Alpha = 0f;
            CanvasPass.Run();
            without = Root.BatchCount;
            group.Alpha = 1f;
            CanvasPass.Run();
            with = Root.BatchCount;
        }));
        Assert.Equal(without + 1, with);
    }

    private sealed class Stripe : MeshEffect
    {
        public override void ModifyMesh(UiMeshBuilder mesh)
        {
            var stream = new List<UiVertex>();
            mesh.GetTriangleStream(stream);
            Assert.Equal(6, stream.Count);
            for (var i = 0; i < stream.Count; i++)
                stream[i] = stream[i] with { Position = stream[i].Position * 0.5f };
            mesh.SetTriangleStream(stream);
        }
    }

    [Fact]
    public void Mesh_effects_run_in_order_even_when_disabled()
    {
        var box = Box<Image>(0, 0, 80, Red);
        box.GameObject.AddComponent<Stripe>();
        box.GameObject.AddComponent<Stripe>().Enabled = false;
        Draw(Color.Black);
        Near(new Color32(255, 0, 0, 255), Pixel(18, 18));
        Near(new Color32(0, 0, 0, 255), Pixel(22, 18));

        var mesh = new Mesh();
        mesh.SetVertices([Vector3.Zero, Vector3.UnitY, Vector3.One, Vector3.UnitX]);
        mesh.SetTriangles([0, 1, 2, 2, 3, 0], 0);
        box.GetComponent<Stripe>()!.ModifyMesh(mesh);
        Assert.Equal((6, new Vector3(0.5f)), (mesh.VertexCount, mesh.Vertices[2]));
    }

    [Theory]
    [InlineData("is seen")]
    [InlineData("has lost its font")]
    [InlineData("is inactive")]
    [InlineData("is on a canvas that is off")]
    public void Texts_are_rebuilt_when_the_glyph_atlas_is_repacked(string state)
    {
        EngineObject.DestroyNow(Font.BuiltIn); // The next one begins with an empty atlas.
        var text = Add<Text>(0, 0, 300, 200, Add<Canvas>(0, 0, 300, 200));
        (text.Font, text.FontSize, text.Content) = (new Font(Typeface.BuiltIn), 100, "国");
        if (state == "has lost its font")
            EngineObject.DestroyNow(text.Font);
        Draw(Color.Black);
        var before = Target.Read().Rgba;
        text.GameObject.SetActive(state != "is inactive");
        Root.Enabled = state != "is on a canvas that is off";
        var other = Add<Text>(0, -5000, 3000, 3000);
        (other.Font, other.FontSize) = (text.UsedFont, 100);
        other.Content = string.Concat(Enumerable.Range('一', 150).Select(c => (char)c));
        Frame.Run(); // The texture that was too small is gone at its end.
        text.GameObject.SetActive(true);
        Root.Enabled = true;
        Draw(Color.Black);
        Assert.Equal(before, Target.Read().Rgba);
    }

    /// <summary>As the rules between the rows of a list that was made for a larger screen.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    [InlineData(false, true, 0.76761f)]
    [InlineData(true, true, 0.76761f)]
    public void Lines_of_one_unit_are_drawn_everywhere_in_a_small_window(bool isUpright, bool isPixelPerfect, float scale = 0.6f)
    {
        (Root.ScaleFactor, Root.PixelPerfect) = (scale, isPixelPerfect);
        for (var line = 0; line < 15; line++)
        {
            var place = 5 + line * 17.3f;
            Box<Image>(isUpright ? place : 0, isUpright ? 0 : place, 100, Red).RectTransform.SizeDelta = isUpright ? new Vector2(1, 100) : new Vector2(100, 1);
        }
        Draw(Color.Black);
        Assert.Equal(15, Enumerable.Range(0, 200).Count(i => (isUpright ? Pixel(i, 10) : Pixel(10, i)).R > 200));
    }

    [Theory]
    [InlineData(8f)]
    [InlineData(40f)]
    [InlineData(-70f)]
    public void Slanted_lines_of_one_unit_have_no_gaps_in_a_small_window(float degrees)
    {
        Root.ScaleFactor = 0.5f;
        var line = Box<Image>(300, 200, 100, Red).RectTransform;
        (line.Pivot, line.SizeDelta) = (new Vector2(0.5f), new Vector2(300, 1));
        line.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, degrees * Maths.DegreesToRadians);
        Draw(Color.Black);
        var isSteep = MathF.Abs(degrees) > 45f;
        for (var i = -20; i < 20; i++)
            Assert.Contains(Enumerable.Range(0, 200), at => (isSteep ? Pixel(at, 100 + i) : Pixel(150 + i, at)).R > 200);
    }

    /// <summary>Halfway it shows its edge, which is no line to thicken: it would grow towards the camera.</summary>
    [Fact]
    public void A_card_that_is_turned_over_stays_in_its_place()
    {
        var camera = new GameObject("UICamera").AddComponent<Camera>();
        (camera.TargetTexture, camera.ClearMode, camera.BackgroundColor) = (Target, CameraClear.Color, Color.Black);
        (Root.WorldCamera, Root.Mode) = (camera, CanvasMode.Camera);
        var card = Box<Image>(60, 60, 60, Red).RectTransform;
        card.LocalRotation = Rotations.Euler(new Vector3(0, 90, 0));
        Frame.Run();
        Assert.InRange(Target.Read().Rgba.Where(static (_, i) => i % 4 == 0).Count(static red => red > 0), 1, 80 * 80);
    }

    [Fact]
    public void A_dash_stays_visible_in_text_that_is_scaled_down()
    {
        var text = Add<Text>(50, 50, 60, 40);
        (text.Content, text.FontSize, text.Transform.LocalScale) = ("-", 12, new Vector3(0.6f));
        for (var step = 0; step < 10; step++)
        {
            text.RectTransform.AnchoredPosition += new Vector2(0f, 0.1f);
            Draw(Color.Black);
            Assert.Contains(Target.Read().Rgba.Where(static (_, i) => i % 4 == 0), static red => red > 60);
        }
    }

    /// <summary>As the names on a map that the player has zoomed.</summary>
    [Fact]
    public void Text_in_a_scaled_panel_is_as_sharp_as_elsewhere_once_the_scale_rests()
    {
        var panel = Add<RectTransform>(10, 20, 100, 50);
        var text = Add<Text>(0, 0, 100, 50, panel);
        (text.FontSize, text.Content) = (20, "Teahouse");
        for (var frame = 0; frame < 200; frame++)
        {
            panel.LocalScale = new Vector3(2f + 0.1f * MathF.Sin(frame * 0.03f));
            Frame.Run();
        }
        Assert.Equal(1f, text.PixelsPerUnit);
        panel.LocalScale = new Vector3(0.5f);
        RunFrames(15);
        Assert.Equal(0.5f, text.PixelsPerUnit);
        panel.LocalScale = new Vector3(0.6f);
        RunFrames(2);
        Assert.Equal(1f, text.PixelsPerUnit);
        panel.LocalScale = new Vector3(2f);
        RunFrames(15);
        Draw(Color.Black);
        var scaled = Target.Read().Rgba;
        panel.GameObject.SetActive(false);
        var large = Add<Text>(10, 20, 200, 100);
        (large.FontSize, large.Content) = (40, "Teahouse");
        Draw(Color.Black);
        Assert.Equal(Target.Read().Rgba, scaled);

        // In the world, where units may be metres, it says nothing about the size on the screen.
        panel.GameObject.SetActive(true);
        Root.Mode = CanvasMode.World;
        panel.LocalScale = new Vector3(0.1f);
        RunFrames(15);
        Assert.Equal(2f, text.PixelsPerUnit);
    }

    [Fact]
    public void Emoji_keep_their_colors_beside_letters_in_that_of_the_text()
    {
        var text = Add<Text>(0, 0, 200, 60);
        (text.Font, text.FontSize, text.Color, text.Content) = (new Font(Typeface.BuiltIn), 40, Blue, "█❤️█");
        Draw(Color.Black);
        var center = text.Generator.Quads[1];
        Near(new Color32(0, 0, 255, 255), Pixel(15, 40));
        Near(new Color32(244, 67, 54, 255), Pixel((int)(center.Left + center.Width / 2f), (int)(center.Top - center.Height / 2f)), 30);
        Near(new Color32(0, 0, 255, 255), Pixel((int)text.Generator.Quads[3].Left + 10, 40));
        EngineObject.DestroyNow(text.Font);
    }

    [Fact]
    public void A_graphic_that_marks_itself_while_it_is_rebuilt_does_not_stall_the_frame()
    {
        var effect = Box<Image>(0, 0, 80, Red).GameObject.AddComponent<Restless>();
        CanvasPass.Run();
        var inFirstPass = effect.Rebuilds;
        Assert.InRange(inFirstPass, 1, 10);
        CanvasPass.Run();
        Assert.True(effect.Rebuilds > inFirstPass);
    }

    [Fact]
    public void A_fade_that_is_cut_short_by_deactivation_ends_at_its_target()
    {
        var box = Box<Image>(0, 0, 80, Red);
        box.FadeAlpha(0f, 1f);
        Frame.Run();
        box.GameObject.SetActive(false);
        Frame.Run();
        box.GameObject.SetActive(true);
        Draw(Color.Black);
        Near(new Color32(0, 0, 0, 255), Pixel(20, 20));
    }

    private sealed class Restless : MeshEffect
    {
        public int Rebuilds { get; private set; }

        public override void ModifyMesh(UiMeshBuilder mesh)
        {
            // The limit turns an endless loop into a failed test.
            if (++Rebuilds < 1000)
                GetComponent<Graphic>()!.MarkVerticesDirty();
        }
    }
}
