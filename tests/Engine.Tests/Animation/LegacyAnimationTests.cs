using System.Numerics;

namespace Engine.Tests;

public sealed class LegacyAnimationTests : AnimationTest
{
    private readonly Animation animation;

    public LegacyAnimationTests()
    {
        Load("""
            "Animation": { "clip": "walk.asset", "clips": ["jump.asset"] }
            """);
        animation = Actor.GetComponent<Animation>()!;
    }

    [Theory]
    [InlineData(WrapMode.Once, 10f, false)]
    [InlineData(WrapMode.ClampForever, 10f, true)]
    [InlineData(WrapMode.Loop, 2f, true)]
    [InlineData(WrapMode.PingPong, 8f, true)]
    public void The_default_clip_plays_by_itself_and_continues_by_its_wrap_mode(WrapMode mode, float x, bool isPlaying)
    {
        animation.DefaultState!.WrapMode = mode;
        animation.DefaultState.Speed = 3f;
        Run(4);
        AssertNear(new Vector3(x, 0, 0), Hips);
        Assert.Equal(isPlaying, animation.IsPlaying);
    }

    [Fact]
    public void A_loop_still_moves_evenly_after_days()
    {
        var state = animation.DefaultState!;
        (state.WrapMode, state.Speed, state.Time) = (WrapMode.Loop, 0.05f, 200_000f);
        Run(10);
        AssertNear(new Vector3(0.5f, 0, 0), Hips);
    }

    [Fact]
    public void Cubic_tangents_are_units_per_second_whatever_the_time_between_keys()
    {
        // Slopes of 2 on both ends of a rise of 1 in half a second make a straight line.
        animation.Clip = DataAsset.Create<AnimationClip>();
        animation.Clip.Tracks =
        [
            new ClipTrack { Path = "Hips", Interpolation = KeyInterpolation.Cubic, Times = [0f, 0.5f], Values = [0, 0, 0, 0, 0, 0, 2, 0, 0, 2, 0, 0, 1, 0, 0, 0, 0, 0] },
        ];
        animation.Play();
        Run();
        AssertNear(new Vector3(0.2f, 0, 0), Hips);
    }

    [Fact]
    public void The_entrance_of_a_window_is_seen_during_a_pause_and_after_a_slow_frame()
    {
        var window = new GameObject("window", typeof(RectTransform)).AddComponent<Animation>();
        window.Clip = DataAsset.Create<AnimationClip>();
        window.Clip.Tracks = [new ClipTrack { Property = TransformProperty.Scale, Times = [0f, 0.25f], Values = [0, 0, 0, 1, 1, 1] }];
        window.Play();
        Time.Scale = 0f;
        Time.Clock = new FixedStepClock(0.5);
        Run();
        Assert.Equal(0.4f, window.Transform.LocalScale.X, 0.01f);
        Run(2);
        Assert.Equal(1f, window.Transform.LocalScale.X);
    }

    [Fact]
    public void A_part_of_a_cell_returns_to_its_anchor_although_the_pool_gives_the_cell_another_size()
    {
        var (list, cell, icon) = (Rectangle("list"), Rectangle("cell"), Rectangle("icon"));
        list.SizeDelta = new Vector2(500f, 100f);
        cell.SetParent(list);
        cell.StretchOverParent();
        icon.SetParent(cell);
        icon.AnchorMin = icon.AnchorMax = Vector2.One;
        icon.AnchoredPosition = new Vector2(-20f, -10f);
        var shake = cell.GameObject.AddComponent<Animation>();
        shake.Clip = DataAsset.Create<AnimationClip>();
        shake.Clip.Tracks = [new ClipTrack { Path = "icon", Times = [0f, 1f], Values = [0, 0, 0, 9, 9, 0] }];
        shake.Play();
        Run();
        cell.SetParent(new GameObject("pool").Transform, keepWorldTransform: false);
        cell.GameObject.Free();
        cell.SetParent(list, keepWorldTransform: false);
        AssertNear(new Vector3(230f, 40f, 0f), icon.LocalPosition);

        static RectTransform Rectangle(string name) => (RectTransform)new GameObject(name, typeof(RectTransform)).Transform;
    }

    [Fact]
    public void Enabling_it_again_restarts_and_stopping_keeps_the_pose()
    {
        Run(5);
        animation.Enabled = false;
        animation.Enabled = true;
        Run();
        AssertNear(new Vector3(1, 0, 0), Hips);
        Assert.Equal(["jump", "walk"], animation.States.Select(state => state.Name).Order());
        Assert.True(animation.Play("jump"));
        Run();
        animation.Stop();
        Run();
        AssertNear(new Vector3(0, 4, 0), Hips);
        Assert.False(animation.Play("swim"));
        Actor.Free();
        AssertNear(Vector3.Zero, Hips);
    }
}
