using System.Numerics;
using static QingGongState;

namespace Runtime.Tests;

public sealed class FlightTests : ActorWorldTest
{
    private readonly List<QingGongState> states = [];
    private readonly MoveableObject model;

    /// <summary>Rises 2 metres in half a second, at 4 metres a second forwards.</summary>
    private readonly ActorQingGongObject jump = new()
    {
        EnableVerticalCurve = true,
        VerticalCurve = AnimationCurve.Linear(0f, 8f, 0.5f, 0f),
        EnableHorizonCurve = true,
        HorizonCurve = AnimationCurve.Linear(0f, 4f, 0.5f, 4f),
    };

    public FlightTests()
    {
        model = Model();
        model.enableQingGong = true;
        model.JumpHorizonSpeed = 4f;
        model.SetStateChangeCallBack(states.Add);
    }

    [Fact]
    public void A_jump_rises_falls_lands_and_leaves_no_body()
    {
        Block(GameLayers.Walkable, -1f, 20f, 0f);
        for (var round = 1; round <= 2; round++)
        {
            states.Clear();
            model.Jump(jump);
            RunSeconds(0.5f);
            Assert.Equal(2f, model.Transform.Position.Y, 0.15f);
            model.MoveTo(0f, 0f, 9f, speed: 50f);
            Land();
            Assert.Equal([Up, Down, ReadyToGround, OnGround], states);
            // The fall from 2 metres takes 0.64 seconds.
            AssertAt(new Vector3(round * 4f * 1.14f, 0f, 0f), model, round * 0.2f);
            Assert.Null(model.GetComponent<CapsuleBody>());
        }
    }

    [Fact]
    public void A_steered_jump_turns_towards_its_target_and_lands_on_a_roof()
    {
        Block(GameLayers.BigBuilding, -9f, 9f, 5f);
        var stops = 0;
        model.SetMoveCallback(code => stops += code == 0 ? 1 : 0);
        model.JumpFormAir(8f, new Vector3(9f, 0f, 0f), jump, progress: 0.5f);
        Assert.Equal((false, 1), (model.IsOnGround, stops));
        model.SetQingGongTarget(new Vector3(0f, 0f, 9f));
        RunSeconds(0.3f);
        Assert.Equal(8.5f, model.Transform.Position.Y, 0.15f);
        Land();
        Assert.True(model.Transform.Position is { X: < 1f, Y: > 4.99f and < 5.01f, Z: > 3.5f });
    }

    [Fact]
    public void A_forced_landing_goes_straight_down()
    {
        Block(GameLayers.Walkable, -1f, 20f, 0f);
        model.Jump(jump);
        RunSeconds(0.3f);
        var x = model.Transform.Position.X;
        model.ForceLanding();
        RunSeconds(0.25f);
        Assert.True(model.IsOnGround);
        AssertAt(new Vector3(x, 0f, 0f), model, 0.1f);
        model.Jump(jump);
        RunSeconds(0.5f);
        AssertAt(new Vector3(x + 2f, 2f, 0f), model, 0.3f);

        // A body that is made for a hidden model would move it ever after.
        model.GameObject.SetActive(false);
        Frame.Run();
        model.ForceLanding();
        Assert.Null(model.GetComponent<CapsuleBody>());
    }

    [Fact]
    public void Walking_off_a_ledge_ends_on_the_ground_below()
    {
        Block(GameLayers.Walkable, -1f, 1f, 0f);
        Block(GameLayers.Walkable, 1f, 20f, -5f);
        model.MoveTo(9f, 0f, 0f, speed: 4f);
        Land();
        Assert.Equal(-5f, model.Transform.Position.Y, 0.01f);
    }

    /// <summary>At the far edge a fall would begin above the other side, and near the middle both edges can stop it within a step.</summary>
    [Fact]
    public void Wherever_a_step_ends_above_a_narrow_gap_nobody_hangs_there()
    {
        const float width = 0.005f;
        Block(GameLayers.Walkable, -9f, 0f, 3f);
        Block(GameLayers.Walkable, width, 9f, 3f);
        Block(GameLayers.Walkable, -9f, 9f, 0f);
        var runners = Enumerable.Range(1, 249).Select(static index =>
        {
            var runner = Model(-0.01f, 3f);
            runner.enableQingGong = true;
            runner.MoveTo(index * 2e-5f, 0f, 0f, speed: 9f);
            return runner;
        }).ToArray();
        RunSeconds(0.3f);
        Assert.Empty(runners.Where(static runner => !runner.IsOnGround).Select(static runner => runner.Transform.Position));
    }

    [Fact]
    public void It_falls_clear_of_a_solid_cliff_into_the_lake_and_swims()
    {
        var cliff = Block(GameLayers.Walkable, -20f, 0f, 0f);
        cliff.GetComponent<BoxCollider>()!.Size = new Vector3(20f, 20f, 20f);
        cliff.Transform.Position = new Vector3(-10f, -10f, 0f);
        Block(GameLayers.Walkable, -20f, 50f, -10f);
        Block(GameLayers.AreaType, 1f, 50f, -9f).AddComponent<NavColliderType>().cellType = GroundType.Water;
        var walker = Model(-1f);
        walker.enableQingGong = walker.CheckWater = true;
        walker.SetOffset(new Vector3(0f, 0.5f, 0f));
        walker.SetEnterWaterCallBack(isInWater => walker.SetOffset(new Vector3(0f, isInWater ? -1.2f : 0.5f, 0f)));
        walker.MoveTo(9f, 0f, 0f, speed: 4f);
        RunUntil(() => !walker.IsOnGround);
        RunUntil(() => walker.IsOnGround);
        Assert.True(walker.Transform.Position.X > 3f && walker.IsInWater);
        Assert.Equal(-11.2f, walker.Transform.Position.Y, 0.01f);
    }

    [Fact]
    public void Without_curves_it_stays_put_and_lands_after_a_second()
    {
        Block(GameLayers.Walkable, -1f, 1f, 0f);
        var start = Time.Now;
        model.Jump(new ActorQingGongObject());
        Land();
        Assert.Equal([ReadyToGround, OnGround], states);
        Assert.Equal(1f, Time.Now - start, 0.05f);
        AssertAt(Vector3.Zero, model);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("1111")]
    public void A_bottomless_fall_is_reset_to_where_it_began(string? cells)
    {
        MoveableObject.SetGridFindWay(cells is null ? null : GridFindWayTests.Grid(cells));
        MoveableObject.SetLogicMap(0, 0, 1, 1);
        model.SetOffset(new Vector3(0f, 1.5f, 0f));
        model.SetPosition(2.5f, 7f, 0f);
        for (var round = 0; round < 2; round++)
        {
            states.Clear();
            if (round == 0)
                model.Jump(jump);
            else
                model.JumpFormAir(20f, Vector3.Zero, jump);
            Land();
            AssertAt(new Vector3(2.5f, 8.5f, 0f), model);
        }
        model.GameObject.Free();
        model.SetPosition(50f, 7f, 0f);
        states.Clear();
        model.Jump(jump);
        Land();
        AssertAt(new Vector3(50f, 8.5f, 0f), model);
    }

    [Theory]
    [InlineData("1181111", false, 2.05f)]
    [InlineData("1101111", false, 4.55f)]
    [InlineData("1101111", true, 1.95f)]
    [InlineData("0881111", true, 4.55f)]
    public void Borders_stop_a_free_jump_and_the_end_of_valid_cells_an_automatic_one(string cells, bool autoJump, float x)
    {
        Block(GameLayers.Walkable, -1f, 20f, 0f);
        MoveableObject.SetGridFindWay(GridFindWayTests.Grid(cells));
        MoveableObject.SetLogicMap(0, 0, 1, 1);
        model.SimpleJump(jump, new Vector3(20f, 0f, 0f), autoJump);
        Land();
        AssertAt(new Vector3(x, 0f, 0f), model, 0.2f);
    }

    [Theory]
    [InlineData(true, Up)]
    [InlineData(true, ReadyToGround)]
    [InlineData(false, Down)]
    public void Clearing_or_destroying_it_in_flight_leaves_nothing_behind(bool clears, QingGongState when)
    {
        Block(GameLayers.Walkable, -1f, 20f, 0f);
        var transform = model.Transform;
        Vector3? stoppedAt = null;
        model.SetStateChangeCallBack(state =>
        {
            if (state != when)
                return;
            stoppedAt = transform.Position;
            if (clears)
                model.Clear();
            else
                EngineObject.DestroyNow(model);
        });
        model.Jump(jump);
        RunSeconds(2f);
        AssertAt(stoppedAt!.Value, transform);
        Assert.True(transform.GetComponent<ActorQingGong>() == null && transform.GetComponent<CapsuleBody>() == null);
    }

    private void Land() => RunUntil(() => states.Contains(OnGround));
}
