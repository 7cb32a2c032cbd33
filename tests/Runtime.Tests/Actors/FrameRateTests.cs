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

    /// <summary>Pushed slowly and fast, straight and along the edge, off a side and a corner, whichever way they look.</summary>
    [Theory, MemberData(nameof(Rates))]
    public void Whoever_is_pushed_off_a_ledge_falls_down_beside_it(int[] rates)
    {
        Time.Clock = new ChangingClock(rates);
        Block(GameLayers.Walkable, -40f, 90f, 0f);
        // Its corner is at the origin.
        Block(GameLayers.Walkable, -20f, 0f, 3f).Transform.Position += new Vector3(0f, 0f, -10f);
        // Its face isn't quite upright.
        var cliff = Block(GameLayers.Walkable, 50f, 60f, 0f);
        cliff.GetComponent<BoxCollider>()!.Size = new Vector3(10f, 12f, 20f);
        cliff.Transform.Rotation = Rotations.Euler(0f, 0f, 4f);
        var models = new List<(MoveableObject Model, string Way)>();
        foreach (var speed in new[] { 0.5f, 3f, 15f })
        {
            foreach (var (from, to) in new[] { ("-0.3 -3", "5 -3"), ("-0.1 -6", "0.4 -3"), ("-0.4 -0.4", "3 3"), ("-3 -0.2", "-3 4"), ("59.3 -3", "65 -3") })
            {
                foreach (var (facing, forwardSpeed) in new[] { (0f, 5f), (90f, 0f), (90f, 5f), (180f, 5f), (225f, 5f), (270f, 0f), (270f, 5f), (290f, 9f) })
                {
                    var model = Model();
                    model.SetPosition(At(from));
                    model.SetRotation(0f, facing, 0f);
                    (model.enableQingGong, model.JumpHorizonSpeed) = (true, forwardSpeed);
                    model.MoveTo(At(to), speed);
                    models.Add((model, $"{from} → {to} at {speed}, facing {facing} at {forwardSpeed}"));
                }
            }
        }
        RunSeconds(9f);
        Assert.Empty(models.Where(static pushed => !pushed.Model.IsOnGround || MathF.Abs(pushed.Model.Transform.Position.Y) > 0.01f)
            .Select(static pushed => $"{pushed.Way}: {pushed.Model.Transform.Position}"));

        static Vector3 At(string place) => new(float.Parse(place.Split(' ')[0]), 0f, float.Parse(place.Split(' ')[1]));
    }

    /// <summary>However hard others have pushed, it is his own forward speed that leads away from the ledge.</summary>
    [Theory, MemberData(nameof(Rates))]
    public void A_fall_off_a_high_ledge_ends_at_its_foot(int[] rates)
    {
        Time.Clock = new ChangingClock(rates);
        Block(GameLayers.Walkable, -9f, 0f, 12f);
        Block(GameLayers.Walkable, 0f, 20f, 0f);
        foreach (var speed in new[] { 1f, 15f })
        {
            var model = Model(-0.5f, 12f);
            (model.enableQingGong, model.JumpHorizonSpeed) = (true, 0f);
            model.MoveTo(9f, 0f, 0f, speed);
            RunSeconds(4f);
            Assert.Equal(0f, model.Transform.Position.Y, 0.01f);
            Assert.InRange(model.Transform.Position.X, 0.25f, 0.5f);
        }
    }

    [Theory, MemberData(nameof(Rates))]
    public void A_runner_loses_no_time_at_a_narrow_gap(int[] rates)
    {
        Time.Clock = new ChangingClock(rates);
        Block(GameLayers.Walkable, -9f, 0f, 3f);
        Block(GameLayers.Walkable, -9f, 20f, 0f);
        for (var width = 0.1f; width < 0.6f; width += 0.05f)
        {
            var other = Block(GameLayers.Walkable, width, 9f, 3f);
            var model = Model(-1f, 3f);
            model.enableQingGong = true;
            model.SetStateChangeCallBack(state =>
            {
                if (state == QingGongState.OnGround)
                    model.MoveTo(4f, 0f, 0f, speed: 5f);
            });
            model.MoveTo(4f, 0f, 0f, speed: 5f);
            RunSeconds(1.4f);
            Assert.Equal(new Vector3(4f, 3f, 0f), model.Transform.Position);
            EngineObject.DestroyNow(other);
            EngineObject.DestroyNow(model.GameObject);
        }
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
