using System.Numerics;

namespace Runtime.Tests;

public sealed class MoveableObjectTests : ActorWorldTest
{
    private const float NoGround = float.NegativeInfinity;

    [Fact]
    public void Moves_and_turns_run_in_unscaled_time_follow_the_ground_and_allocate_nothing()
    {
        Block(GameLayers.Walkable, -1f, 1f, 0f);
        Block(GameLayers.Road, 1f, 999f, 3f);
        var model = Model();
        var calls = new List<string>();
        model.SetMoveCallback(code => calls.Add($"move {code}"));
        model.SetRotateCallback(code => calls.Add($"turn {code}"));
        model.SetOffset(new Vector3(0f, 0.5f, 0f));
        Time.Scale = 0f;
        model.MoveTo(4f, 77f, 0f, speed: 2f);
        model.RotateTo(0f, 5f, 9f, speed: 20f);
        for (var frame = 0; frame < 50; frame++)
            Frame.Run();
        AssertAt(new Vector3(2f, 3.5f, 0f), model);
        Assert.True(model.Transform.Forward.IsNear(Vector3.UnitZ));

        RunUntil(() => calls.Count == 2);
        AssertAt(new Vector3(4f, 3.5f, 0f), model, 1e-5f);
        model.RotateTo(4f, 9f, 0f, speed: 1f, isImmediately: true);
        model.StopMove();
        Assert.Equal(["turn 1", "move 1", "move 0"], calls);

        model.enableQingGong = model.CheckWater = true;
        model.MoveTo(900f, 0f, 0f, speed: 1f);
        Assert.Equal(0, Allocated(Frame.Run));
    }

    [Fact]
    public void A_click_moves_the_model_in_the_same_frame()
    {
        using var ui = new UiScreen();
        ui.AddEvents();
        var model = Model();
        ui.Add<Image>(0, 0, 100, 100).GameObject.AddComponent<Button>().AddClickListener(() => model.MoveTo(9f, 0f, 0f, speed: 1f));
        UiScreen.Click(10f, 10f);
        Assert.True(model.Transform.Position.X > 0f);
    }

    [Theory]
    [InlineData(1f, 1, 4f, 1f)]
    [InlineData(-1f, 1, 4f, -1f)]
    [InlineData(1.5f, 2, 1f, 0f)]
    [InlineData(-1.5f, 0, 1.2f, 0f)]
    public void With_flight_allowed_a_high_step_blocks_and_a_deep_one_starts_a_fall(float step, int code, float x, float y)
    {
        Block(GameLayers.Walkable, -1f, 1.1f, 0f);
        Block(GameLayers.Walkable, 1.1f, 9f, step);
        var model = Model();
        model.enableQingGong = true;
        int? heard = null;
        model.SetMoveCallback(value => heard = value);
        model.MoveTo(4f, 0f, 0f, speed: 10f);
        RunUntil(() => heard is not null);
        Assert.Equal((code, code != 0), (heard, model.IsOnGround));
        AssertAt(new Vector3(x, y, 0f), model);
    }

    [Fact]
    public void A_way_that_ends_just_over_a_ledge_is_complete_before_the_fall()
    {
        Block(GameLayers.Walkable, -1f, 1f, 0f);
        Block(GameLayers.Walkable, 1f, 20f, -5f);
        var (walker, cautious, codes) = (Model(), Model(), new List<int>());
        var guest = GameObjectPool.Instance.Spawn(Model())!;

        // Rounded, so that it doesn't stand exactly where it was put.
        walker.SetOffset(new Vector3(1.1f));
        walker.SetMoveCallback(codes.Add);
        // Whoever is taken elsewhere on arrival doesn't fall.
        cautious.SetMoveCallback(_ => cautious.SetPosition(0f, 0f, 0f));
        guest.SetMoveCallback(_ => GameObjectPool.Instance.Free(guest.GameObject));
        foreach (var model in new[] { walker, cautious, guest })
        {
            model.enableQingGong = true;
            // The tenth step crosses the edge and arrives.
            model.MoveTo(1.05f, 0f, 0f, speed: 5.25f);
        }
        RunUntil(() => !walker.IsOnGround);
        Assert.Equal([1, 0], codes);
        AssertAt(Vector3.Zero, cautious);
        Assert.True(cautious.IsOnGround && guest.IsOnGround);
    }

    [Fact]
    public void A_pooled_model_begins_its_next_use_at_rest_and_on_the_ground()
    {
        Block(GameLayers.Walkable, -9f, 99f, 0f);
        var prefab = Model().GameObject;
        var codes = new List<int>();
        foreach (var way in (string[])["walk", "jump", "fly"])
        {
            var model = GameObjectPool.Instance.Spawn(prefab)!.GetComponent<MoveableObject>()!;
            if (way == "walk")
                model.SetMoveCallback(codes.Add); // once for all uses
            model.enableQingGong = true;
            (model.IsFly, model.SetFlyHeight) = (way == "fly", way == "fly" ? 3f : 0f);
            if (way == "jump")
                model.JumpFormAir(5f, Vector3.UnitX, new ActorQingGongObject());
            else
                model.MoveTo(9f, 0f, 0f, speed: 4f);
            model.RotateTo(0f, 0f, 9f, speed: 1f);
            model.EnableCulling = false;
            RunFrames(5);
            GameObjectPool.Instance.Free(model.GameObject);
            Assert.Same(model, GameObjectPool.Instance.Spawn(prefab)!.GetComponent<MoveableObject>());
            RunFrames(5);
            Assert.True(model.IsOnGround && model.EnableCulling && model.SetFlyHeight == 0f);
            AssertAt(Vector3.Zero, model);
            Assert.True(model.Transform.Forward.IsNear(Vector3.UnitX));
            codes.Clear();
            model.MoveTo(0.1f, 0f, 0f, speed: 9f);
            RunFrames(5);
            Assert.Equal([1], codes);
            GameObjectPool.Instance.Free(model.GameObject);
        }
    }

    [Theory]
    [InlineData(0, 0.5f, 0f, 0f)]
    [InlineData(0, 2.5f, NoGround, 9f)]
    [InlineData(1, 0.5f, 4f, 4f)]
    [InlineData(2, 0.5f, 4f, 4f)]
    [InlineData(-1, -0.5f, 0f, 0f)]
    [InlineData(-2, 0.5f, 6f, 0f)]
    [InlineData(-2, 2.5f, 6f, 4f)]
    [InlineData(7, 0.5f, 0f, 0f)]
    public void The_walkable_level_chooses_the_surface(int level, float x, float queried, float snapped)
    {
        Block(GameLayers.Walkable, -1f, 1f, 0f);
        Block(GameLayers.BigBuilding, 0f, 3f, 4f);
        Block(GameLayers.AreaType, 0f, 3f, 6f);
        Assert.Equal(queried, MoveableObject.GetWalkableHeight(x, 0f, level));
        MoveableObject.GetHeightByLevel(0.5f, 0f, out var walkable, out var building);
        Assert.Equal((0f, 4f, 1, 0), (walkable, building, MoveableObject.GetWalkableLevel(0.5f, 0f), MoveableObject.GetWalkableLevel(-0.5f, 0f)));

        var model = Model();
        model.SetGroundLevel(level);
        model.SetPosition(x, 9f, 0f);
        AssertAt(new Vector3(x, snapped, 0f), model);
    }

    [Fact]
    public void What_is_known_of_a_place_holds_for_one_level_and_layer()
    {
        Block(GameLayers.Walkable, -1f, 1f, 0f);
        Block(GameLayers.BigBuilding, -1f, 1f, 4f).AddComponent<NavColliderType>().cellType = GroundType.Safety;
        var model = Model();
        Assert.True(model.IsWalkable());
        model.SetGroundLevel(1);
        Assert.True(model.IsSafety());
        model.SetIsRaycastOptimize(true);
        Assert.Equal((0f, 4f), (model.Height(GameLayers.Walkable), model.Height(GameLayers.BigBuilding)));
    }

    [Fact]
    public void In_a_tunnel_it_stays_below_the_building()
    {
        Block(GameLayers.Walkable, -1f, 9f, 0f);
        Block(GameLayers.BigBuilding, 1f, 9f, 4f);
        MoveableObject.SetGridFindWay(GridFindWayTests.Grid("17711"));
        MoveableObject.SetLogicMap(0, 0, 1, 1);
        var model = Model();
        model.enableQingGong = true;
        model.MoveTo(4.5f, 0f, 0f, speed: 5f);
        RunSeconds(2f);
        AssertAt(new Vector3(2.95f, 0f, 0f), model, 0.06f);
    }

    [Fact]
    public void Hovers_above_rising_ground_and_keeps_a_height_limit()
    {
        Block(GameLayers.Walkable, -1f, 1f, 3f);
        Block(GameLayers.Walkable, 1f, 9f, 7f);
        var model = Model();
        model.IsFly = true;
        Frame.Run();
        AssertAt(new Vector3(0f, 5f, 0f), model);
        model.MoveTo(2f, 0f, 0f, speed: 5f);
        RunSeconds(1f);
        AssertAt(new Vector3(2f, 9f, 0f), model);

        model.IsFly = false;
        model.SetHeightLimit(5f);
        Assert.Equal((7f, 5f), (model.Transform.Position.Y, model.FixToGround(Vector3.Zero).Y));
    }

    [Fact]
    public void A_pooled_model_is_shifted_by_its_offset_in_each_use()
    {
        var prefab = GameObject.CreateInert("minion");
        prefab.AddComponent<MoveableObject>();
        for (var use = 1; use <= 2; use++)
        {
            var model = GameObjectPool.Instance.Spawn(prefab)!.GetComponent<MoveableObject>()!;
            model.Transform.Position = new Vector3(3f, 0f, 0f);
            model.SetOffset(new Vector3(1f, 1.2f, 0f));
            AssertAt(new Vector3(4f, 1.2f, 0f), model);
            model.IsFly = use == 1;
            GameObjectPool.Instance.Free(model.GameObject);
        }
    }

    [Fact]
    public void Water_is_reported_at_once_and_then_at_each_change()
    {
        Block(GameLayers.Walkable, -1f, 9f, 0f);
        Block(GameLayers.AreaType, 1f, 2f, 1f).AddComponent<NavColliderType>().cellType = GroundType.Water;
        var model = Model();
        var heard = new List<bool>();
        model.CheckWater = true;
        model.SetEnterWaterCallBack(isInWater =>
        {
            heard.Add(isInWater);
            model.SetOffset(new Vector3(0f, isInWater ? -0.4f : 0f, 0f));
        });
        model.MoveTo(3f, 0f, 0f, speed: 5f);
        RunSeconds(1f);
        Assert.Equal([false, true, false], heard);
        Assert.Equal(((int)GroundType.Water, (int)GroundType.Block), (NavMeshFindWay.GetCellType(1.5f, 0f), NavMeshFindWay.GetCellType(50f, 0f)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Water_is_noticed_however_the_model_gets_in_or_out(bool enableQingGong)
    {
        Block(GameLayers.Walkable, -1f, 9f, 0f);
        Block(GameLayers.AreaType, 5f, 9f, 1f).AddComponent<NavColliderType>().cellType = GroundType.Water;
        var model = Model();
        model.CheckWater = true;
        model.enableQingGong = enableQingGong;
        model.SetPosition(7f, 0f, 0f);
        Assert.True(model.IsInWater);
        model.SetPosition(4f, 0f, 0f);
        Assert.False(model.IsInWater);
        model.MoveTo(5.05f, 0f, 0f, speed: 5f);
        RunSeconds(0.5f);
        Assert.True(model.IsInWater);
        model.Transform.Position = Vector3.Zero;
        Frame.Run();
        Assert.False(model.IsInWater);
    }

    [Theory]
    [InlineData(false, 0.2f, 0f, false)]
    [InlineData(true, 0.2f, 1.2f, false)]
    [InlineData(true, 0f, -1.2f, false)]
    [InlineData(false, 0.05f, 0f, true)]
    [InlineData(true, 0f, 0f, true)]
    public void Offsets_are_added_to_where_it_stands(bool enableQingGong, float x, float y, bool isFly)
    {
        Block(GameLayers.Walkable, -20f, 3f, 0f);
        Block(GameLayers.Walkable, 3f, 20f, isFly ? -5f : 0.5f);
        var model = Model();
        model.enableQingGong = enableQingGong;
        var codes = new List<int>();
        model.SetMoveCallback(codes.Add);
        model.SetOffset(new Vector3(x, 0f, 0f));
        model.SetOffset(new Vector3(x, y, 0f));
        model.IsFly = isFly;
        RunSeconds(0.5f);
        AssertAt(new Vector3(x, isFly ? 2f : y, 0f), model);
        foreach (var (goal, height) in new[] { (-2f, 0f), (8f, 0.5f) })
        {
            model.MoveTo(goal, 0f, 0f, speed: 8f);
            RunSeconds(1.5f);
            AssertAt(new Vector3(goal + x, isFly ? 2f : height + y, 0f), model);
        }
        Assert.Equal([1, 1], codes);
    }

    [Theory]
    [InlineData(float.PositiveInfinity)]
    [InlineData(float.NaN)]
    public void A_way_divided_by_no_time_is_a_speed_that_arrives(float speed)
    {
        var (model, codes) = (Model(), new List<int>());
        model.SetMoveCallback(codes.Add);
        model.MoveTo(4f, 0f, 0f, speed);
        RunUntil(() => codes.Count > 0);
        AssertAt(new Vector3(4f, 0f, 0f), model);
    }

    [Fact]
    public void What_a_callback_does_to_the_model_stands()
    {
        Block(GameLayers.Walkable, -5f, 3f, 0f);
        Block(GameLayers.Walkable, 3f, 9f, 4f);
        Block(GameLayers.Walkable, 90f, 110f, 20f);
        foreach (var (goal, code) in new[] { (2f, 1), (5f, 2) })
        {
            var model = Model();
            model.enableQingGong = true;
            var heard = new List<int>();
            model.SetMoveCallback(value =>
            {
                heard.Add(value);
                model.SetPosition(100f, 0f, 0f);
                model.RotateTo(100f, 0f, 9f, speed: 1f, isImmediately: true);
            });
            model.RotateTo(-9f, 0f, -9f, speed: 0.5f);
            model.MoveTo(goal, 20f, 0f, speed: 5f);
            RunSeconds(1.5f);
            Assert.Equal([code], heard);
            AssertAt(new Vector3(100f, 20f, 0f), model);
            Assert.True(model.Transform.Forward.IsNear(Vector3.UnitZ));
        }
    }

    [Fact]
    public void A_long_frame_takes_no_slope_for_a_step()
    {
        foreach (var angle in new[] { 30f, -30f })
        {
            var slope = Block(GameLayers.Walkable, -20f, 20f, 0.25f);
            slope.Transform.Rotation = Rotations.Euler(0f, 0f, angle);
            var model = Model();
            model.SetPosition(0f, 0f, 0f);
            model.enableQingGong = true;
            model.MoveTo(9f, 0f, 0f, speed: 2.4f / Time.PhysicsStep);
            Frame.Run();
            Assert.True(model.IsOnGround);
            Assert.Equal(2.4f, model.Transform.Position.X, 1e-3f);
            EngineObject.DestroyNow(slope);
        }
    }

    [Fact]
    public void A_callback_may_fail_or_destroy_the_model()
    {
        var (failing, doomed) = (Model(), Model());
        failing.SetMoveCallback(_ => throw new InvalidOperationException("script error"));
        doomed.SetMoveCallback(_ => EngineObject.DestroyNow(doomed.GameObject));
        foreach (var model in new[] { failing, doomed })
        {
            model.MoveTo(0.1f, 0f, 0f, speed: 100f);
            model.RotateTo(0f, 0f, 1f, speed: 1f);
        }
        Frame.Run();
        AssertAt(new Vector3(0.1f, 0f, 0f), failing);
        Assert.Contains("script error", Assert.Single(TakeErrors()));
    }
}
