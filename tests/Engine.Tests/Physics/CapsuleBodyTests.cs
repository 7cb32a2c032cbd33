using System.Numerics;

namespace Engine.Tests;

public sealed class CapsuleBodyTests : EngineTest
{
    private readonly CapsuleBody body;

    public CapsuleBodyTests()
    {
        body = new GameObject("flyer").AddComponent<CapsuleBody>();
        var shape = body.GameObject.AddComponent<CapsuleCollider>();
        shape.Center = Vector3.UnitY;
        shape.Height = 2f;
        shape.Radius = 0.3f;
    }

    [Theory]
    [InlineData(0.5f)]
    [InlineData(5f)]
    [InlineData(200f)]
    public void A_fall_ends_on_the_ground_within_the_step_that_touches_it(float speed)
    {
        Ground(Vector3.Zero, Quaternion.Identity);
        body.Transform.Position = new Vector3(0f, 2f, 0f);
        body.Velocity = new Vector3(1f, -speed, 0f);
        for (var i = 0; i < 400 && body.Velocity.Y < 0f; i++)
            Frame.Run();
        Assert.Equal(0f, body.Velocity.Y, 1e-3f);
        Assert.Equal(1f, body.Velocity.X, 1e-3f);
        Frame.Run();
        Assert.Equal(0f, body.Transform.Position.Y, 1e-3f);
    }

    [Fact]
    public void Slides_down_a_slope_without_friction_and_along_a_wall()
    {
        Ground(Vector3.Zero, Rotations.Euler(0f, 0f, -30f)); // falls towards +x
        body.Transform.Position = new Vector3(0f, 0.05f, 0f);
        for (var i = 0; i < 50; i++)
        {
            body.AddForce(Physics.Gravity);
            Frame.Run();
        }
        // After a second on a slope of 30 degrees.
        var along = 9.81f * 0.5f;
        Assert.Equal(along * MathF.Cos(MathF.PI / 6f), body.Velocity.X, 0.1f);
        Assert.Equal(-along * 0.5f, body.Velocity.Y, 0.1f);

        var wall = new GameObject("wall").AddComponent<BoxCollider>();
        wall.Size = new Vector3(1f, 100f, 100f);
        wall.Transform.Position = new Vector3(100f, 100f, 0f);
        body.Transform.Position = new Vector3(95f, 100f, 0f);
        body.Velocity = new Vector3(20f, 0f, 3f);
        for (var i = 0; i < 50; i++)
            Frame.Run();
        Assert.Equal(100f - 0.5f - 0.3f, body.Transform.Position.X, 0.01f);
        Assert.Equal(3f, body.Transform.Position.Z, 0.1f);
    }

    [Fact]
    public void Crossing_the_seams_of_flat_ground_costs_no_speed()
    {
        var mesh = new GameObject("tiles").AddComponent<MeshCollider>();
        mesh.Mesh = Tiles(40);
        body.Transform.Position = new Vector3(1f, 0f, 1.1f);
        body.Velocity = new Vector3(7f, 0f, 4f);
        for (var i = 0; i < 150; i++)
        {
            body.AddForce(Physics.Gravity);
            Frame.Run();
            Assert.Equal(0f, body.Velocity.Y, 1e-3f);
        }
        Assert.Equal(7f, body.Velocity.X, 1e-3f);
        Assert.Equal(4f, body.Velocity.Z, 1e-3f);
    }

    [Fact]
    public void Writing_the_position_teleports_the_body_and_step_callbacks_see_no_interpolation()
    {
        Time.Clock = new FixedStepClock(0.005);
        var watcher = body.GameObject.AddComponent<Watcher>();
        body.Velocity = new Vector3(1f, 0f, 0f);
        var last = 0f;
        for (var i = 0; i < 40; i++)
        {
            Frame.Run();
            var x = body.Transform.Position.X;
            Assert.True(x >= last && x - last < 0.0051f, $"{last} → {x}");
            last = x;
        }
        Assert.All(watcher.Seen, static x => Assert.Equal(MathF.Round(x / 0.02f) * 0.02f, x, 1e-5f));

        body.Transform.Position = new Vector3(50f, 0f, 0f);
        Frame.Run();
        Assert.InRange(body.Transform.Position.X, 50f, 50.02f);
        for (var i = 0; i < 8; i++)
            Frame.Run();
        Assert.InRange(body.Transform.Position.X, 50.01f, 50.06f);
    }

    [Theory]
    [InlineData(true, 0.005)]
    [InlineData(false, 0.005)]
    [InlineData(false, 0.03)]
    public void What_carries_or_pushes_it_adds_to_its_flight(bool isCarried, double frameTime)
    {
        Time.Clock = new FixedStepClock(frameTime);
        var ferry = new GameObject("ferry");
        if (isCarried)
            body.Transform.SetParent(ferry.Transform);
        body.Velocity = new Vector3(0f, 4f, 0f);
        for (var time = 0.0; time < 0.9999; time += frameTime)
        {
            Frame.Run();
            (isCarried ? ferry.Transform : body.Transform).Position += new Vector3((float)frameTime, 0f, 0f);
        }
        Assert.Equal(1f, body.Transform.Position.X, 0.03f);
        Assert.Equal(4f, body.Transform.Position.Y, 0.13f);
    }

    [Theory]
    [InlineData(0.003)]
    [InlineData(0.017)]
    [InlineData(0.03)]
    public void Who_is_put_elsewhere_in_a_fast_fall_is_at_that_place(double frameTime)
    {
        Time.Clock = new FixedStepClock(frameTime);
        Ground(Vector3.Zero, Quaternion.Identity);
        var root = new GameObject("root").Transform;
        body.Transform.SetParent(root);
        // Some of the lower falls have just ended, and each case meets other parts of a physics step.
        for (var height = 1f; height < 5f; height += 0.13f)
        {
            Check(height, new Vector3(3f, 0f, 0f), stops: false, carried: false);
            Check(height, new Vector3(3f, 0f, 0f), stops: true, carried: true);
            Check(height + 9f, new Vector3(3f, 9f, 0f), stops: true, carried: false);
            Check(height + 9f, new Vector3(3f, 0.2f, 0f), stops: true, carried: false);
        }

        void Check(float height, Vector3 place, bool stops, bool carried)
        {
            body.Transform.Position = new Vector3(0f, height, 0f);
            body.Velocity = new Vector3(0f, -20f, 0f);
            for (var time = 0.0; time < 0.12; time += frameTime)
                Frame.Run();
            if (stops)
                body.Velocity = Vector3.Zero;
            (carried ? root : body.Transform).Position += place - body.Transform.Position;
            AssertStaysAt(place);
        }
    }

    [Theory]
    [InlineData(0.003)]
    [InlineData(0.017)]
    [InlineData(0.03)]
    public void Who_is_put_elsewhere_as_he_hits_a_wall_is_at_that_place(double frameTime)
    {
        Time.Clock = new FixedStepClock(frameTime);
        Ground(Vector3.Zero, Quaternion.Identity);
        Wall(2.3f);
        var place = new Vector3(-3f, 0f, 0f);
        for (var start = -1f; start < 1f; start += 0.13f)
        {
            body.Transform.Position = new Vector3(start, 0f, 0f);
            body.Velocity = new Vector3(30f, 0f, 0f);
            while (body.Velocity.X > 0f)
                Frame.Run();
            body.Transform.Position = place;
            AssertStaysAt(place);
        }
    }

    [Theory]
    [InlineData(0.003)]
    [InlineData(0.03)]
    public void Whose_body_goes_as_he_lands_stands_on_the_ground(double frameTime)
    {
        Time.Clock = new FixedStepClock(frameTime);
        Ground(Vector3.Zero, Quaternion.Identity);
        Action<CapsuleBody>[] ways = [EngineObject.Destroy, static body => body.Enabled = false];
        for (var height = 1f; height < 4f; height += 0.13f)
        {
            foreach (var (way, inStep) in ways.SelectMany(static way => new[] { (way, false), (way, true) }))
            {
                var flyer = EngineObject.Instantiate(body.GameObject);
                flyer.Transform.Position = new Vector3(5f, height, 0f);
                flyer.GetComponent<CapsuleBody>()!.Velocity = new Vector3(0f, -15f, 0f);
                (flyer.AddComponent<Lander>().End, flyer.GetComponent<Lander>()!.InStep) = (way, inStep);
                for (var time = 0.0; time < 0.4; time += frameTime)
                    Frame.Run();
                Assert.Equal(0f, flyer.Transform.Position.Y, 1e-3f);
                EngineObject.Destroy(flyer);
                Frame.Run();
            }
        }
    }

    [Theory]
    [InlineData(0.003)]
    [InlineData(0.017)]
    [InlineData(0.03)]
    public void Wind_and_steering_change_neither_a_jump_nor_its_landing_and_push_it_through_no_wall(double frameTime)
    {
        Time.Clock = new FixedStepClock(frameTime);
        Ground(Vector3.Zero, Quaternion.Identity);
        Wall(2.3f);
        body.GameObject.AddComponent<Weight>();
        for (var round = 0; round < 9; round++)
        {
            body.Velocity = new Vector3(0f, 5f, 0f);
            var highest = 0f;
            float? landing = null;
            for (var time = 0.0; time < 1.1 + round * 0.0071; time += frameTime)
            {
                Frame.Run();
                highest = MathF.Max(highest, body.Transform.Position.Y);
                // An impact ends the fall when its step begins, and the object arrives before the next one.
                if (time > 0.5 && body.Velocity.Y.Equals(0f))
                    landing ??= (float)time;
                if (time > landing + Time.PhysicsStep)
                    Assert.Equal(0f, body.Transform.Position.Y, 1e-3f);
                body.Velocity = body.Velocity with { Z = 1f };
                body.Transform.Position += new Vector3(3f * (float)frameTime, 0f, 0f);
            }
            Assert.Equal(1.224f, highest, 0.003f);
            Assert.InRange(body.Transform.Position.X, 1.9f, 2.1f);
        }
    }

    [Theory]
    [InlineData(0.0069)]
    [InlineData(0.0201)]
    public void Who_stands_doesnt_seem_to_fall_and_jumps_as_high_from_the_air_whenever_a_frame_falls(double frameTime)
    {
        Time.Clock = new FixedStepClock(frameTime);
        Ground(Vector3.Zero, Quaternion.Identity);
        body.GameObject.AddComponent<Weight>();
        for (var i = 0; i < 250; i++)
        {
            Frame.Run();
            Assert.Equal(0f, body.Velocity.Y, 1e-3f);
            Assert.Equal(0f, body.Transform.Position.Y, 1e-4f);
        }
        for (var round = 0; round < 40; round++)
        {
            body.Transform.Position = new Vector3(0f, 9f, 0f);
            body.Velocity = new Vector3(0f, 5f, 0f);
            var highest = 0f;
            for (var time = 0.0; time < 0.6; time += frameTime)
            {
                Frame.Run();
                highest = MathF.Max(highest, body.Transform.Position.Y);
            }
            Assert.Equal(10.224f, highest, 0.003f);
        }
    }

    [Theory]
    [InlineData(0.0069)]
    [InlineData(0.0167)]
    [InlineData(0.0333)]
    public void A_crowd_round_somebody_comes_to_rest(double frameTime)
    {
        const float reach = 1.2f;
        Time.Clock = new FixedStepClock(frameTime);
        Ground(Vector3.Zero, Quaternion.Identity);
        var crowd = Enumerable.Range(0, 5).Select(index =>
        {
            var monster = EngineObject.Instantiate(body.GameObject);
            monster.AddComponent<Weight>();
            var (sin, cos) = MathF.SinCos(index * 0.3f);
            monster.Transform.Position = new Vector3(cos, 0f, sin) * (2f + index * 0.3f);
            return monster.Transform;
        }).ToArray();
        var (before, way) = (new Vector3[crowd.Length], new Vector3[crowd.Length]);
        for (var time = 0.0; time < 3.0; time += frameTime)
        {
            Frame.Run();
            for (var i = 0; i < crowd.Length; i++)
            {
                var position = crowd[i].Position;
                var step = position - before[i];
                if (time > 2.0 && Vector3.Dot(step, way[i]) < 0f)
                    Assert.InRange(MathF.Min(step.Length(), way[i].Length()), 0f, 1e-3f);
                (before[i], way[i]) = (position, step);
                if (position.Length() > reach)
                    crowd[i].Position -= position.Normalized() * (3f * (float)frameTime);
            }
        }
    }

    [Theory]
    [InlineData(0.0069)]
    [InlineData(0.0167)]
    [InlineData(0.0333)]
    public void Who_keeps_driving_between_two_others_is_still(double frameTime)
    {
        Time.Clock = new FixedStepClock(frameTime);
        Ground(Vector3.Zero, Quaternion.Identity);
        foreach (var x in new[] { -0.3f, 0.3f })
        {
            var other = EngineObject.Instantiate(body.GameObject);
            other.Transform.Position = new Vector3(x, 0f, 2f);
            EngineObject.DestroyNow(other.GetComponent<CapsuleBody>()!);
        }
        body.GameObject.AddComponent<Weight>();
        for (var time = 0.0; time < 4.0; time += frameTime)
        {
            var before = body.Transform.Position;
            body.Velocity = new Vector3(0.4f, body.Velocity.Y, 3f);
            Frame.Run();
            if (time > 3.0)
                AssertNear(before, body.Transform.Position, 1e-3f);
        }
    }

    [Fact]
    public void Who_appears_inside_two_others_is_pushed_no_further_than_out_of_them()
    {
        const float radius = 0.3f;
        var others = new[] { EngineObject.Instantiate(body.GameObject), EngineObject.Instantiate(body.GameObject) };
        foreach (var other in others)
            EngineObject.DestroyNow(other.GetComponent<CapsuleBody>()!);
        others[0].Transform.Position = new Vector3(radius, 0f, 0f);
        for (var angle = 0f; angle < MathF.PI; angle += 0.1f)
        {
            for (var distance = 0.1f; distance < 2f; distance += 0.1f)
            {
                var (sin, cos) = MathF.SinCos(angle);
                others[1].Transform.Position = new Vector3(cos, 0f, sin) * (radius * distance);
                body.Transform.Position = Vector3.Zero;
                Frame.Run();
                Assert.InRange(body.Transform.Position.Length(), 0.01f, 2f * radius);
            }
        }
    }

    [Theory]
    [InlineData(0.3f, 0.0167)]
    [InlineData(0.3f, 0.0333)]
    [InlineData(0.5f, 0.0167)]
    [InlineData(0.5f, 0.0333)]
    [InlineData(1.5f, 0.0333)]
    public void A_group_that_appears_at_one_place_spreads_over_some_frames(float radius, double frameTime)
    {
        Time.Clock = new FixedStepClock(frameTime);
        Ground(Vector3.Zero, Quaternion.Identity);
        body.GameObject.AddComponent<Weight>();
        var shape = body.GetComponent<CapsuleCollider>()!;
        (shape.Center, shape.Height, shape.Radius) = (new Vector3(0f, 3f * radius, 0f), 6f * radius, radius);
        var random = new Random(1);
        for (var size = 2; size < 20; size++)
        {
            var group = Enumerable.Range(0, size).Select(_ => EngineObject.Instantiate(body.GameObject).Transform).ToArray();
            body.Transform.Position = new Vector3(40f, 0f, 0f);
            foreach (var member in group)
                member.Position = new Vector3(random.NextSingle(), 0f, random.NextSingle()) * (2.5f * radius);
            // Whose middle is inside another stays there.
            (group[0].Position, group[1].Position) = (Vector3.Zero, new Vector3(1.1f * radius, 0f, 0f));
            for (var time = 0.0; time < 0.5; time += frameTime)
            {
                var before = Array.ConvertAll(group, static member => member.Position);
                Frame.Run();
                Assert.All(group.Zip(before), static pair => Assert.InRange(Vector3.Distance(pair.First.Position, pair.Second), 0f, 1f));
            }
            if (size == 2)
                Assert.Equal(2f * radius, Vector3.Distance(group[0].Position, group[1].Position), 0.1f * radius);
            foreach (var member in group)
                EngineObject.DestroyNow(member.GameObject);
        }
    }

    [Theory]
    [InlineData(0.0069, 0f)]
    [InlineData(0.0069, 50f)]
    [InlineData(0.0167, 0f)]
    [InlineData(0.0167, 50f)]
    [InlineData(0.0667, 0f)]
    [InlineData(0.0667, 50f)]
    public void Who_is_steered_into_a_wall_or_slope_in_each_frame_keeps_his_speed_along_it(double frameTime, float tilt)
    {
        Time.Clock = new FixedStepClock(frameTime);
        var wall = new GameObject("wall").AddComponent<BoxCollider>();
        (wall.Size, wall.Transform.Rotation) = (new Vector3(40f, 40f, 1f), Rotations.Euler(tilt, 20f, 0f));
        var normal = Vector3.Transform(-Vector3.UnitZ, wall.Transform.Rotation);
        body.Transform.Position = normal * 2f;
        var velocity = new Vector3(3f, 0f, 1.5f);
        Steer(1f);
        var start = body.Transform.Position;
        Steer(2f);
        AssertNear((velocity - normal * Vector3.Dot(velocity, normal)) * 2f, body.Transform.Position - start, 0.2f);

        void Steer(float seconds)
        {
            for (var i = 0; i < seconds / frameTime; i++)
            {
                body.Velocity = velocity;
                Frame.Run();
            }
        }
    }

    [Theory]
    [InlineData(0.005)]
    [InlineData(0.0167)]
    [InlineData(0.03)]
    public void A_velocity_that_a_script_sets_just_before_an_impact_stays_as_it_is(double frameTime)
    {
        Time.Clock = new FixedStepClock(frameTime);
        Ground(Vector3.Zero, Quaternion.Identity);
        Wall(2.3f);
        var impact = new Vector3(2f, 0f, 0f);
        var (fall, charge) = (new Vector3(0f, -8f, 0f), new Vector3(8f, 0f, 0f));
        foreach (var (before, after) in new[] { (fall, -charge), (fall, new Vector3(0f, 0f, 3f)), (fall, -fall), (charge, -charge), (charge, new Vector3(-3f, 0f, 9f)) })
        {
            // Each start meets another part of a physics step.
            for (var way = 0.3f; way < 0.5f; way += 0.01f)
            {
                body.Velocity = Vector3.Zero;
                (body.Transform.Position, body.Velocity) = (impact - before.Normalized() * way, before);
                RunUntil(() => Vector3.Distance(body.Transform.Position, impact) < 8f * (float)frameTime, most: 99);
                body.Velocity = after;
                for (var i = 0; i < 9; i++)
                {
                    Frame.Run();
                    Assert.Equal(after, body.Velocity);
                }
            }
        }
    }

    [Theory]
    [InlineData(0.0069)]
    [InlineData(0.0167)]
    [InlineData(0.0333)]
    public void Whom_a_lift_comes_down_on_ends_on_top_of_it(double frameTime)
    {
        Time.Clock = new FixedStepClock(frameTime);
        body.GameObject.AddComponent<Weight>();
        Ground(Vector3.Zero, Quaternion.Identity);
        var lift = Box(new Vector3(3f, 0.3f, 3f));
        for (var speed = 0.5f; speed < 4f; speed *= 1.2f)
        {
            body.Transform.Position = new Vector3(0.5f, 0f, 0.3f);
            body.Velocity = Vector3.Zero;
            for (var height = 2f; height > -0.5f * speed; height -= speed * (float)frameTime)
            {
                lift.Position = new Vector3(0f, MathF.Max(height, 0.15f), 0f);
                Frame.Run();
            }
            Assert.Equal(0.3f, body.Transform.Position.Y, 0.01f);
        }
    }

    [Theory]
    [InlineData(0.0069)]
    [InlineData(0.0167)]
    [InlineData(0.0333)]
    public void A_gate_of_several_bars_pushes_nobody_through_the_ground(double frameTime)
    {
        Time.Clock = new FixedStepClock(frameTime);
        body.GameObject.AddComponent<Weight>();
        Ground(Vector3.Zero, Quaternion.Identity);
        var bars = Array.ConvertAll(new int[5], static _ => Box(new Vector3(3f, 0.1f, 1f)));
        for (var gap = 0.3f; gap < 0.9f; gap += 0.05f)
        {
            (body.Transform.Position, body.Velocity) = (Vector3.Zero, Vector3.Zero);
            for (var height = 2.1f; height > 0f; height -= 3f * (float)frameTime)
            {
                for (var i = 0; i < bars.Length; i++)
                    bars[i].Position = new Vector3(0f, height + i * gap, 0f);
                Frame.Run();
            }
            Assert.InRange(body.Transform.Position.Y, -0.01f, 5f);
        }
    }

    [Fact]
    public void A_ceiling_stops_even_the_smallest()
    {
        Box(new Vector3(9f, 0.2f, 9f)).Position = new Vector3(0f, 2.1f, 0f);
        var shape = body.GetComponent<CapsuleCollider>()!;
        for (var radius = 0.02f; radius < 0.2f; radius += 0.02f)
        {
            (shape.Center, shape.Height, shape.Radius) = (Vector3.Zero, 2f * radius, radius);
            (body.Transform.Position, body.Velocity) = (Vector3.Zero, new Vector3(0f, 7f, 0f));
            for (var i = 0; i < 50; i++)
                Frame.Run();
            Assert.Equal(2f - radius, body.Transform.Position.Y, 0.01f);
        }
    }

    [Fact]
    public void A_fast_lift_carries_even_the_smallest()
    {
        body.GameObject.AddComponent<Weight>();
        var lift = Box(new Vector3(3f, 0.2f, 3f));
        var shape = body.GetComponent<CapsuleCollider>()!;
        for (var radius = 0.02f; radius < 0.09f; radius += 0.02f)
        {
            (shape.Center, shape.Height, shape.Radius) = (Vector3.Zero, 2f * radius, radius);
            (body.Transform.Position, body.Velocity) = (new Vector3(0f, radius, 0f), Vector3.Zero);
            for (var height = 0f; height < 3f; height += 1.4f * radius)
            {
                lift.Position = new Vector3(0f, height - 0.1f, 0f);
                Frame.Run();
                Assert.Equal(height + radius, body.Transform.Position.Y, 0.01f);
            }
        }
    }

    [Theory]
    [InlineData(0.0069)]
    [InlineData(0.0167)]
    [InlineData(0.0333)]
    public void Who_jumps_below_a_branch_stays_on_the_ground(double frameTime)
    {
        Time.Clock = new FixedStepClock(frameTime);
        body.GameObject.AddComponent<Weight>();
        Ground(Vector3.Zero, Quaternion.Identity);
        var branch = Box(new Vector3(3f, 0.2f, 0.2f));
        for (var height = 1.3f; height < 2.5f; height += 0.05f)
        {
            branch.Position = new Vector3(0f, height + 0.1f, 0f);
            (body.Transform.Position, body.Velocity) = (Vector3.Zero, new Vector3(0f, 4f, 0f));
            for (var time = 0.0; time < 1.0; time += frameTime)
            {
                Frame.Run();
                Assert.InRange(body.Transform.Position.Y, -0.01f, MathF.Max(height - 1.99f, 0.01f));
            }
        }
    }

    [Theory]
    [InlineData(0.0069)]
    [InlineData(0.0167)]
    [InlineData(0.0333)]
    public void Who_is_squeezed_by_a_door_doesnt_end_in_the_wall(double frameTime)
    {
        Time.Clock = new FixedStepClock(frameTime);
        body.GameObject.AddComponent<Weight>();
        Ground(Vector3.Zero, Quaternion.Identity);
        Box(new Vector3(0.2f, 4f, 9f)).Position = new Vector3(2f, 2f, 0f);
        var door = Box(new Vector3(0.2f, 4f, 9f));
        for (var gap = 0f; gap < 0.6f; gap += 0.05f)
        {
            (body.Transform.Position, body.Velocity) = (new Vector3(1f, 0f, 0f), Vector3.Zero);
            for (var time = 0.0; time < 3.0; time += frameTime)
            {
                door.Position = new Vector3(1.8f - gap - MathF.Abs(1.5f - (float)time), 2f, 0f);
                Frame.Run();
            }
            Assert.NotInRange(body.Transform.Position.X, 1.61f, 2.39f);
        }
    }

    [Theory]
    [InlineData(0.0167)]
    [InlineData(0.0333)]
    public void A_group_that_appears_in_a_room_stays_out_of_the_walls(double frameTime)
    {
        const float room = 1.5f; // from the middle to each wall
        Time.Clock = new FixedStepClock(frameTime);
        body.GameObject.AddComponent<Weight>();
        Ground(Vector3.Zero, Quaternion.Identity);
        foreach (var side in new[] { -room - 0.1f, room + 0.1f })
        {
            Box(new Vector3(0.2f, 40f, 9f)).Position = new Vector3(side, 0f, 0f);
            Box(new Vector3(9f, 40f, 0.2f)).Position = new Vector3(0f, 0f, side);
        }
        var random = new Random(1);
        for (var size = 2; size < 20; size++)
        {
            var group = Enumerable.Range(0, size).Select(_ => EngineObject.Instantiate(body.GameObject).Transform).ToArray();
            body.Transform.Position = new Vector3(40f, 0f, 0f);
            foreach (var member in group)
                member.Position = new Vector3(random.NextSingle(), 0f, random.NextSingle()) * (room - 0.3f);
            for (var time = 0.0; time < 1.0; time += frameTime)
            {
                Frame.Run();
                Assert.All(group, static member => Assert.InRange(MathF.Max(MathF.Abs(member.Position.X), MathF.Abs(member.Position.Z)), 0f, room - 0.29f));
            }
            foreach (var member in group)
                EngineObject.DestroyNow(member.GameObject);
        }
    }

    [Fact]
    public void Drag_slows_it_and_without_a_collider_it_collides_with_nothing()
    {
        Ground(Vector3.Zero, Quaternion.Identity);
        body.GetComponent<CapsuleCollider>()!.Enabled = false;
        body.Drag = 1f;
        body.Transform.Position = Vector3.UnitY;
        body.Velocity = new Vector3(0f, -10f, 0f);
        for (var i = 0; i < 50; i++)
            Frame.Run();
        Assert.Equal(-10f * MathF.Exp(-1f), body.Velocity.Y, 0.1f);
        Assert.True(body.Transform.Position.Y < -5f);
    }

    private void AssertStaysAt(Vector3 place)
    {
        for (var i = 0; i < 9; i++)
        {
            Frame.Run();
            AssertNear(place, body.Transform.Position, 1e-3f);
        }
    }

    private static void Wall(float x)
    {
        var wall = new GameObject("wall").AddComponent<BoxCollider>();
        wall.Size = new Vector3(0.1f, 100f, 100f);
        wall.Transform.Position = new Vector3(x + 0.05f, 0f, 0f);
    }

    private static Transform Box(Vector3 size)
    {
        var box = new GameObject("box").AddComponent<BoxCollider>();
        box.Size = size;
        return box.Transform;
    }

    private static void Ground(Vector3 position, Quaternion rotation)
    {
        var ground = new GameObject("ground").AddComponent<MeshCollider>();
        ground.Mesh = Tiles(2);
        ground.Transform.SetPositionAndRotation(position - Vector3.Transform(new Vector3(50f, 0f, 50f), rotation), rotation);
        ground.Transform.LocalScale = new Vector3(50f);
    }

    /// <summary>Flat ground from zero up, in squares of a metre.</summary>
    private static Mesh Tiles(int side)
    {
        var vertices = from z in Enumerable.Range(0, side + 1) from x in Enumerable.Range(0, side + 1) select new Vector3(x, 0f, z);
        var triangles = from z in Enumerable.Range(0, side)
                        from x in Enumerable.Range(0, side)
                        let a = z * (side + 1) + x
                        from corner in new[] { a, a + side + 2, a + 1, a, a + side + 1, a + side + 2 }
                        select corner;
        return new Mesh { Vertices = [.. vertices], Triangles = [.. triangles] };
    }

    private sealed class Weight : Behaviour
    {
        protected override void OnPhysicsStep() => GetComponent<CapsuleBody>()!.AddForce(Physics.Gravity);
    }

    /// <summary>Ends its object's flight once the velocity says that it has landed.</summary>
    private sealed class Lander : Behaviour
    {
        public Action<CapsuleBody>? End { get; set; }

        public bool InStep { get; set; }

        protected override void OnPhysicsStep() => Check(isStep: true);

        protected override void OnFrame() => Check(isStep: false);

        private void Check(bool isStep)
        {
            if (isStep == InStep && GetComponent<CapsuleBody>() is { Velocity.Y: > -1f } body)
                End!(body);
        }
    }

    private sealed class Watcher : Behaviour
    {
        public List<float> Seen { get; } = [];

        protected override void OnPhysicsStep() => Seen.Add(Transform.Position.X);
    }
}
