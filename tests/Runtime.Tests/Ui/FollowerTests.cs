using System.Numerics;

namespace Runtime.Tests.Ui;

public sealed class FollowerTests : UiRuntimeTest
{
    private readonly Transform target;

    public FollowerTests()
    {
        target = new GameObject("target").Transform;
        new GameObject("camera") { Tag = Camera.MainTag }.AddComponent<Camera>().CullingMask = 0;
    }

    // The camera draws to a display of 128 by 96.
    [Theory]
    [InlineData(typeof(global::UIFollowTarget), 5, 64, 48)]
    [InlineData(typeof(global::UIFollowTarget), -5, 64, 48)]
    [InlineData(typeof(Brennik.UIFollowTarget), 5, 64, 48)]
    [InlineData(typeof(Brennik.UIFollowTarget), -5, 10000, 10000)]
    public void An_element_covers_its_target(Type kind, float depth, float x, float y)
    {
        var follower = (ScreenFollower)Ui.Add<RectTransform>(0, 0, 10, 10).GameObject.AddComponent(kind);
        (follower.Target, follower.Canvas, target.Position) = (target, Ui.Root, Vector3.UnitZ * depth);
        Frame.Run();
        UiMeshes.AssertNear(new Vector2(x, y), follower.Transform.Position.AsVector2());
    }

    [Fact]
    public void An_element_that_was_made_in_a_cut_scene_follows_the_games_camera_afterwards()
    {
        var follower = Attach<Brennik.UIFollowTarget>(Ui.Add<RectTransform>(0, 0, 10, 10));
        (follower.Target, follower.Canvas, target.Position) = (target, Ui.Root, Vector3.UnitZ * 5f);
        Camera.Main!.Transform.Position = Vector3.UnitX;
        Frame.Run();
        Camera.Main.Enabled = false;
        var game = new GameObject("game") { Tag = Camera.MainTag }.AddComponent<Camera>();
        game.CullingMask = 0;
        Frame.Run();
        Assert.Same(game, follower.Camera);
        UiMeshes.AssertNear(new Vector2(64f, 48f), follower.Transform.Position.AsVector2());
    }

    [Fact]
    public void An_element_keeps_up_with_a_camera_that_moves()
    {
        var follower = Attach<Brennik.UIFollowTarget>(Ui.Add<RectTransform>(0, 0, 10, 10));
        (follower.Target, follower.Canvas) = (target, Ui.Root);
        target.Position = new Vector3(0f, 1.5f, 5f);
        var rig = Camera.Main!.GameObject.AddComponent<CameraFollow>();
        rig.Target = new GameObject("hero").Transform;
        for (var frame = 0; frame < 4; frame++)
        {
            rig.Target.Position += new Vector3(0.5f, 0f, 0f);
            Frame.Run();
            UiMeshes.AssertNear(Camera.Main.WorldToScreen(target.Position).AsVector2(), follower.Transform.Position.AsVector2());
        }
    }

    // Coming from a distance of 5, in a range of 10 to 50.
    [Theory]
    [InlineData(8, 1f, false)]
    [InlineData(30, 0.5f, true)]
    [InlineData(60, 0f, false)]
    [InlineData(-8, 0f, false)]
    public void A_label_is_scaled_and_sorted_by_distance(float distance, float scale, bool fades)
    {
        var canvas = Ui.Add<Canvas>(0, 0, 10, 10);
        var label = Attach<UIFollowDistance>(canvas);
        target.Position = Vector3.UnitZ * 5f;
        (label.MinDistance, label.MaxDistance, label.TargetTransform) = (10f, 50f, target);
        Frame.Run();
        target.Position = Vector3.UnitZ * distance;
        Frame.Run();
        Assert.Equal(fades, label.Transform.LocalScale.X != scale);
        RunSeconds(0.6f);
        Assert.Equal((scale, (int)(scale * 1000f)), (label.Transform.LocalScale.X, canvas.SortingOrder));
    }

    [Fact]
    public void An_attached_name_gets_its_scale_back_with_its_target()
    {
        var name = Attach<UIAttachName>(Ui.Add<RectTransform>(0, 0, 10, 10));
        (name.target, name.Transform.LocalScale) = (target, new Vector3(2f));
        foreach (var isActive in (bool[])[false, false, true])
        {
            target.GameObject.SetActive(isActive);
            Frame.Run();
            Assert.Equal(isActive ? 2f : 0f, name.Transform.LocalScale.X);
        }
    }
}
