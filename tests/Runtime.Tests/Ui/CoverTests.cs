using System.Numerics;

namespace Runtime.Tests.Ui;

public sealed class CoverTests : UiRuntimeTest
{
    [Theory]
    [InlineData(80, 20)]
    [InlineData(20, 60)]
    [InlineData(30, 30)]
    public void The_spotlight_closes_in_but_leaves_all_of_its_target_bright(int width, int height)
    {
        // A camera whose world units are screen pixels, like those of the overlay.
        var camera = new GameObject("camera").AddComponent<Camera>();
        (camera.Orthographic, camera.OrthographicSize, camera.CullingMask, camera.Transform.Position) = (true, 100f, 0, new Vector3(160f, 100f, -10f));
        var image = Ui.Add<Image>(0, 0, 320, 200);
        (image.Material, image.Color) = (new Material(Shader.Find("UI/GuideMask")), Color.Black);
        var mask = Attach<GuideMask>(image);
        (mask.uiRect, mask.rootRect, mask.cam) = (Ui.Add<RectTransform>(40, 100, width, height), image.RectTransform, camera);
        (mask.waitTime, mask.ChangeSpeed, mask.Acceleration) = (0.1f, 5f, 1f);
        mask.DoChangeEffect();
        Frame.Run();
        Ui.Draw(Color.White);
        Assert.Equal(255, Ui.Pixel(319, 0).R);

        RunSeconds(0.7f);
        Ui.Draw(Color.White);
        Assert.Equal([255, 255, 0, 0], new int[] { Ui.Pixel(40, 100).R, Ui.Pixel(39 + width, 99 + height).R, Ui.Pixel(180, 110).R, Ui.Pixel(50, 50).R });
        // A neighbour along the target's long side stays dark.
        Assert.Equal(0, width >= height ? Ui.Pixel(40 + width / 2, 80).R : Ui.Pixel(16, 100 + height / 2).R);

        // The light stays on the target when that moves and grows, and where it is once the target has gone.
        var moved = mask.uiRect!;
        (moved.AnchoredPosition, moved.SizeDelta) = (new Vector2(160f, 40f), new Vector2(width + 20f, height + 20f));
        foreach (var target in (RectTransform?[])[moved, null])
        {
            mask.uiRect = target;
            Frame.Run();
            Ui.Draw(Color.White);
            Assert.Equal([255, 255, 0], new int[] { Ui.Pixel(160, 40).R, Ui.Pixel(179 + width, 59 + height).R, Ui.Pixel(40, 100).R });
        }

        // Scripts may open it.
        mask.uiRect = moved;
        image.Material.SetFloat("_Radius", 2f);
        Frame.Run();
        Ui.Draw(Color.White);
        Assert.Equal(255, Ui.Pixel(319, 0).R);
    }

    [Fact]
    public void On_a_camera_the_mask_dims_its_image()
    {
        var camera = new GameObject("camera").AddComponent<Camera>();
        (camera.TargetTexture, camera.BackgroundColor) = (Ui.Target, Color.White);
        var material = Attach<GuideMask>(camera).ma = new Material(Shader.Find("UI/GuideMaskScreen"));
        material.SetFloat("_Radius", 0.2f);
        camera.Render();
        Assert.Equal(255, Ui.Pixel(160, 125).R);
        Assert.InRange(Ui.Pixel(160, 140).R, 130, 142);
    }

    [Fact]
    public void A_card_is_scratched_without_gaps_finishes_once_and_can_be_reset_after_a_fade()
    {
        var cover = Ui.Add<RawImage>(100, 100, 200, 40);
        var texture = new Texture2D(200, 40);
        texture.SetPixels32([.. Enumerable.Repeat(Color32.White, 200 * 40)]);
        (cover.Texture, cover.RectTransform.Pivot) = (texture, new Vector2(0.5f));
        var card = Attach<EraseHandler>(cover);
        var finishes = 0;
        (card.brushRadius, card.finishPercent, card.eraseFinishEvent) = (10, 0.85f, () => finishes++);
        Frame.Run();

        UiScreen.MouseDown(2f, 90f);
        UiScreen.MouseMove(17f, 90f);
        UiScreen.MouseMove(260f, 90f);
        UiScreen.MouseUp(260f, 90f);
        var scratched = (Texture2D)cover.Texture;
        Assert.All(Enumerable.Range(0, 200), x => Assert.Equal((0f, 1f), (scratched.GetPixel(x, 10).A, scratched.GetPixel(x, 30).A)));
        Assert.Equal(0, finishes);
        UiScreen.Drag(new Vector2(2f, 110f), new Vector2(198f, 110f), frames: 12);
        Assert.Equal((1, false), (finishes, cover.Enabled));

        card.ResetShow();
        card.FixErase(20f);
        RunSeconds(0.3f);
        Assert.Equal((2, false), (finishes, cover.Enabled));
        card.ResetShow();
        Ui.Draw(Color.Black);
        Assert.Equal(Color32.White, Ui.Pixel(100, 90));
    }

    [Fact]
    public void A_spotlight_that_was_hidden_closes_when_it_is_shown_again()
    {
        var camera = new GameObject("camera").AddComponent<Camera>();
        (camera.Orthographic, camera.OrthographicSize, camera.CullingMask, camera.Transform.Position) = (true, 100f, 0, new Vector3(160f, 100f, -10f));
        var image = Ui.Add<Image>(0, 0, 320, 200);
        image.Material = new Material(Shader.Find("UI/GuideMask"));
        image.GameObject.SetActive(false);
        var mask = Attach<GuideMask>(image);
        (mask.uiRect, mask.rootRect, mask.cam) = (Ui.Add<RectTransform>(40, 100, 30, 30), image.RectTransform, camera);
        (mask.waitTime, mask.ChangeSpeed, mask.Acceleration) = (0f, 5f, 1f);
        mask.DoChangeEffect();
        foreach (var seconds in new[] { 0.2f, 1f })
        {
            image.GameObject.SetActive(true);
            RunSeconds(seconds);
            image.GameObject.SetActive(false);
        }
        Assert.InRange(image.Material!.GetFloat("_Radius"), 0.1f, 0.3f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_spotlight_is_back_on_its_element_once_the_next_step_has_gone(bool isHidden)
    {
        var camera = new GameObject("camera").AddComponent<Camera>();
        (camera.Orthographic, camera.OrthographicSize, camera.CullingMask, camera.Transform.Position) = (true, 100f, 0, new Vector3(160f, 100f, -10f));
        var material = new Material(Shader.Find("UI/GuideMask"));
        var first = Step(40, 100);
        var spotlight = Spotlight();
        first.GameObject.SetActive(!isHidden);
        var next = Step(200, 20);
        Assert.NotEqual(spotlight, Spotlight());

        // Scripts may open the next step's before it goes.
        material.SetFloat("_Radius", 2f);
        Frame.Run();
        Assert.Equal(2f, material.GetFloat("_Radius"));
        EngineObject.Destroy(next.GameObject);
        first.GameObject.SetActive(true);
        Frame.Run();
        Frame.Run();
        Assert.Equal(spotlight, Spotlight());

        Image Step(int x, int y)
        {
            var image = Ui.Add<Image>(0, 0, 320, 200);
            image.Material = material;
            var mask = Attach<GuideMask>(image);
            (mask.uiRect, mask.rootRect, mask.cam) = (Ui.Add<RectTransform>(x, y, 30, 30), image.RectTransform, camera);
            (mask.waitTime, mask.ChangeSpeed, mask.Acceleration) = (0f, 5f, 1f);
            mask.DoChangeEffect();
            RunSeconds(1f);
            return image;
        }

        (float Radius, float X, float Y) Spotlight() => (material.GetFloat("_Radius"), material.GetFloat("_Center_X"), material.GetFloat("_Center_Y"));
    }
}
