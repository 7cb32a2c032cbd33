using System.Numerics;

namespace Runtime.Tests;

/// <summary>What players see mustn't depend on the frames that their display or their machine manages in a second.</summary>
public sealed class FrameRateTests : ActorWorldTest
{
    public static TheoryData<int[]> Rates => new([12], [30], [60], [144], [240], [20, 240, 30, 120]);

    [Theory, MemberData(nameof(Rates))]
    public void A_turn_ends(int[] rates)
    {
        Time.Clock = new ChangingClock(rates);
        var model = Model();
        var ends = 0;
        model.SetRotateCallback(code => ends += code);
        for (var turn = 1; turn <= 12; turn++)
        {
            model.SetRotation(0f, turn * 17f, 0f);
            model.RotateTo(model.Transform.Position + Vector3.Transform(Vector3.UnitZ, Rotations.Euler(0f, turn * 24f + 20f, 0f)), speed: 2f);
            RunSeconds(5f);
            Assert.Equal(turn, ends);
        }
    }

    [Theory, MemberData(nameof(Rates))]
    public void Hair_trails_a_runner_by_the_same_length(int[] rates)
    {
        Time.Clock = new ChangingClock(rates);
        var spring = new GameObject("model", typeof(Runner)).AddComponent<Flexbone>();
        var root = Bone(Bone(spring.Transform, "Bip001", 0f), "Bone071", 3f);
        var tip = Bone(Bone(root, "Middle", -0.5f), "Tip", -0.5f);
        spring.InitFlexbone(RoleType.Woman, 60f, 0.2f, 0.1f, 0f, 0f, 0.05f, 0f, 0f, 0f, 0f, 0f, 0f);
        RunSeconds(2f);
        for (var frame = 0; frame < 30; frame++)
        {
            Frame.Run();
            Assert.Equal(0.287f, root.Position.X - tip.Position.X, 0.01f);
        }

        static Transform Bone(Transform parent, string name, float height)
        {
            var bone = new GameObject(name).Transform;
            bone.SetParent(parent);
            bone.LocalPosition = new Vector3(0f, height, 0f);
            return bone;
        }
    }

    [Theory, MemberData(nameof(Rates))]
    public void A_thin_wall_stops_a_runner(int[] rates)
    {
        Time.Clock = new ChangingClock(rates);
        Block(GameLayers.Walkable, -1f, 99f, 0f);
        for (var run = 0; run < 10; run++)
        {
            var wall = Block(GameLayers.SmallBuilding, 3f + run * 0.04f, 3.15f + run * 0.04f, 3f);
            var model = Model();
            model.enableQingGong = true;
            int? end = null;
            model.SetMoveCallback(code => end = code);
            model.MoveTo(6f, 0f, 0f, speed: 9f);
            RunUntil(() => end is not null, most: 999);
            Assert.Equal(2, end);
            EngineObject.DestroyNow(wall);
        }
    }

    /// <summary>The steps of some rates end exactly above the edge.</summary>
    [Theory, MemberData(nameof(Rates))]
    public void A_runner_falls_off_a_ledge(int[] rates)
    {
        Time.Clock = new ChangingClock(rates);
        Block(GameLayers.Walkable, -2f, 4f, 10f);
        Block(GameLayers.Walkable, 4f, 99f, 0f);
        var model = Model(0f, 10f);
        model.enableQingGong = true;
        model.MoveTo(50f, 0f, 0f, speed: 5f);
        RunSeconds(2.5f);
        Assert.True(model.IsOnGround);
        Assert.Equal(0f, model.Transform.Position.Y, 0.01f);
    }

    private sealed class Runner : Behaviour
    {
        protected override void OnFrame() => Transform.Position += new Vector3(5f * Time.DeltaTime, 0f, 0f);
    }

    /// <summary>Frames of several lengths that take turns.</summary>
    private sealed class ChangingClock(int[] rates) : Clock
    {
        private double seconds;
        private int frame;

        public override double Seconds => seconds;

        public override void BeginFrame() => seconds += 1.0 / rates[frame++ % rates.Length];
    }
}
