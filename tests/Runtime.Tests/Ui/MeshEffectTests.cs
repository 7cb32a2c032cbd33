using System.Numerics;

namespace Runtime.Tests.Ui;

public sealed class MeshEffectTests : UiRuntimeTest
{
    [Theory]
    [InlineData(true, UIGradient.GradientModeEnum.Local, UIGradient.GradientDirectionEnum.Vertical)]
    [InlineData(true, UIGradient.GradientModeEnum.Local, UIGradient.GradientDirectionEnum.Horizontal)]
    [InlineData(false, UIGradient.GradientModeEnum.Local, UIGradient.GradientDirectionEnum.Vertical)]
    [InlineData(false, UIGradient.GradientModeEnum.Local, UIGradient.GradientDirectionEnum.Horizontal)]
    [InlineData(true, UIGradient.GradientModeEnum.GlobalTextArea, UIGradient.GradientDirectionEnum.Vertical)]
    [InlineData(false, UIGradient.GradientModeEnum.GlobalFullRect, UIGradient.GradientDirectionEnum.Horizontal)]
    public void A_gradient_starts_at_the_top_or_left(bool isText, UIGradient.GradientModeEnum mode, UIGradient.GradientDirectionEnum direction)
    {
        Graphic graphic = isText ? AddText("国") : Ui.Add<Image>(0, 0, 100, 100);
        graphic.Color = new Color(1f, 1f, 1f, 0.5f);
        var gradient = Attach<UIGradient>(graphic);
        (gradient.GradientMode, gradient.GradientDirection) = (mode, direction);
        var center = graphic.Triangles().Bounds().Center;
        Assert.All(graphic.Triangles(), vertex =>
        {
            var isStart = direction == UIGradient.GradientDirectionEnum.Vertical ? vertex.Position.Y > center.Y : vertex.Position.X < center.X;
            Assert.Equal(isStart ? new Color32(255, 255, 255, 128) : new Color32(0, 0, 0, 128), vertex.Color);
        });
    }

    // Where the upper right corner of an image of 100 by 100, with its pivot at the lower left, ends up.
    [Theory]
    [InlineData("skew", 110, 100, 0)]
    [InlineData("curve", 100, 110, 0)]
    [InlineData("cylinder", 63.66f, 100, 0)]
    [InlineData("flip", 100, 0, 0)]
    public void Shape_effects_move_vertices(string effect, float x, float y, float z)
    {
        var image = Ui.Add<Image>(0, 0, 100, 100);
        switch (effect)
        {
            case "skew":
                Attach<UISkew>(image).UpperRightOffset = new Vector2(10f, 0f);
                break;
            case "curve":
                var curved = Attach<UICurvedText>(image);
                (curved.Strength, curved.Frequency) = (20f, 0.5f);
                break;
            case "cylinder":
                Attach<UICylinderText>(image).radius = 200f / MathF.PI;
                break;
            default:
                Attach<UIFlippable>(image).Vertical = true;
                break;
        }
        Assert.InRange(Vector3.Distance(new Vector3(x, y, z), image.Triangles()[2].Position), 0f, 0.01f);
    }

    // The positions of the sprite's upper left corner in each tile; the lower right one is where the tiles meet.
    [Theory]
    [InlineData(UIImageMirror.MirrorModeType.Horizontal, "<0, 60> <100, 60>", 50, 0)]
    [InlineData(UIImageMirror.MirrorModeType.Vertical, "<0, 60> <0, 0>", 100, 30)]
    [InlineData(UIImageMirror.MirrorModeType.Quad, "<0, 60> <100, 60> <0, 0> <100, 0>", 50, 30)]
    public void A_mirror_repeats_the_image_outwards(UIImageMirror.MirrorModeType mode, string outerCorners, float x, float y)
    {
        var image = Ui.Add<Image>(0, 0, 100, 60);
        Attach<UIImageMirror>(image).MirrorMode = mode;
        Assert.Equal(outerCorners, string.Join(' ', image.Quads().Select(quad => quad[1].Position.AsVector2())));
        Assert.All(image.Quads(), quad => Assert.Equal(new Vector2(x, y), quad[4].Position.AsVector2()));
    }

    [Fact]
    public void Depth_extrudes_only_the_glyphs_behind_an_earlier_bevel()
    {
        var text = AddText("国");
        var glyph = text.Triangles().Bounds();
        Attach<UIOuterBevel>(text);
        var depth = Attach<UIDepthEffect>(text);
        Vector2[] offsets = [new(-0.25f, 0.25f), new(-0.5f, 0.5f), new(-0.75f, 0.75f), new(-1, 1), new(0.75f, -0.75f), new(1, 0.5f), new(-0.5f, -1), new(-1, 0.5f), new(-0.5f, 1), default];
        Assert.Equal(offsets, text.Quads().Select(quad => quad.Bounds().Min - glyph.Min));
        Assert.Equal([0, 0, 0, 0, 0, 0, 0, 255, 255, 255], text.Quads().Select(quad => (int)quad[0].Color.R));

        depth.DepthPerspectiveStrength = new Vector2(10f, 4f);
        UiMeshes.AssertNear(glyph.Size - new Vector2(10f, 4f), text.Quads()[3].Bounds().Size);
        depth.OnlyInitialCharactersGenerateDepth = false;
        Assert.Equal(30, text.Quads().Length);
    }

    [Fact]
    public void A_half_filled_circle_covers_the_lower_half()
    {
        var circle = Ui.Add<CircleRawImage>(50, 50, 100, 100);
        (circle.RectTransform.Pivot, circle.fillPercent) = (new Vector2(0.5f), 50);
        Assert.Equal(37, circle.Quads().Length);
        UiMeshes.AssertNear(new Vector2(0f, 0.5f), circle.Triangles()[1].Uv0.AsVector2());
        Ui.Draw(Color.Black);
        Assert.Equal([255, 0, 0], new int[] { Ui.Pixel(50, 10).R, Ui.Pixel(50, 60).R, Ui.Pixel(8, 8).R });
    }

    [Fact]
    public void A_radar_chart_has_rings_spokes_and_clamped_values()
    {
        var frame = Ui.Add<RadarChartLine>(0, 0, 200, 200);
        frame.lineWidth = 0.005f;
        Assert.Equal((6 * 10 + 5 * 2) * 3, frame.Triangles().Length);
        // In a small window its lines are a pixel wide, also where the layout has thinner ones.
        Ui.Root.ScaleFactor = 0.25f;
        var corner = frame.Triangles();
        Assert.Equal(4f, Vector3.Distance(corner[0].Position, corner[1].Position) * MathF.Cos(MathF.PI / 5f), 0.01f);
        var polygon = Ui.Add<RadarChartPolygon>(0, 0, 200, 200);
        polygon.verticesCount = 4;
        polygon.SetVolume(1, 0.5f);
        polygon.SetVolume(0, 2f);
        Vector2[] tips = [new(100, 200), new(150, 100), new(100, 100), new(100, 100)];
        Assert.All(tips.Index(), tip => UiMeshes.AssertNear(tip.Item, polygon.Triangles()[tip.Index * 3 + 1].Position.AsVector2()));
    }

    [Fact]
    public void A_mesh_sprite_frees_the_mesh_it_replaces_and_keeps_the_last_one_without_a_sprite()
    {
        var shown = new GameObject().AddComponent<MeshSprite>();
        var filter = shown.GetComponent<MeshFilter>()!;
        shown.sprite = new Sprite(new Texture2D(200, 100), new Rect(0f, 0f, 200f, 100f));
        var first = filter.SharedMesh!;
        shown.GenerateFilter();
        shown.sprite = null;
        Frame.Run();
        Assert.True(first.IsDestroyed);
        Assert.Equal(new Vector3(2f, 1f, 0f), filter.SharedMesh!.Bounds.Size);
    }

    [Fact]
    public void Mesh_sprites_share_a_material_but_draw_their_own_textures()
    {
        var camera = new GameObject("camera").AddComponent<Camera>();
        (camera.Orthographic, camera.OrthographicSize, camera.TargetTexture) = (true, 0.02f, Ui.Target);
        var (left, right) = (Show(new Color(1, 0, 0), -0.01f), Show(new Color(0, 1, 0), 0.01f));
        camera.Render();
        Assert.Same(left.SharedMaterial, right.SharedMaterial);
        Assert.Equal((new Color32(255, 0, 0, 255), new Color32(0, 255, 0, 255)), (Ui.Pixel(110, 100), Ui.Pixel(210, 100)));

        static MeshRenderer Show(Color color, float x)
        {
            var texture = new Texture2D(1, 1);
            texture.SetPixels([color]);
            texture.Apply();
            var shown = new GameObject().AddComponent<MeshSprite>();
            (shown.sprite, shown.Transform.Position) = (new Sprite(texture, new Rect(0f, 0f, 1f, 1f)), new Vector3(x, 0f, 1f));
            return shown.GetComponent<MeshRenderer>()!;
        }
    }

    private Text AddText(string content)
    {
        var text = Ui.Add<Text>(0, 0, 100, 100);
        (text.Content, text.FontSize) = (content, 20);
        return text;
    }
}
