using System.Numerics;

namespace Engine.Tests;

public sealed class CharacterControllerTests : EngineTest
{
    [Theory]
    [InlineData(30f, true)]
    [InlineData(60f, false)]
    public void Stands_on_gentle_slopes_and_slides_down_steep_ones(float slope, bool stands)
    {
        var ground = new GameObject("ground").AddComponent<BoxCollider>();
        ground.Size = new Vector3(100f, 1f, 100f);
        ground.Transform.Rotation = Rotations.Euler(slope, 0f, 0f);
        var controller = Controller(new Vector3(0f, 3f, 0f));
        Walk(controller, Vector3.Zero);
        Assert.Equal((stands, stands), (controller.IsGrounded, MathF.Abs(controller.Transform.Position.Z) < 1e-3f));
    }

    [Fact]
    public void Who_has_stood_for_long_falls_no_faster_off_an_edge()
    {
        new GameObject("ground").AddComponent<BoxCollider>().Size = new Vector3(10f, 1f, 10f);
        var controller = Controller(new Vector3(4f, 2f, 0f));
        Walk(controller, Vector3.Zero);
        var height = controller.Transform.Position.Y;
        while (controller.IsGrounded)
        {
            Frame.Run();
            controller.SimpleMove(new Vector3(3f, 0f, 0f));
        }
        Assert.Equal(height, controller.Transform.Position.Y, 0.3f);

        // Nor does a pooled one that was falling in its last use.
        Walk(controller, Vector3.Zero);
        controller.GameObject.Free();
        height = controller.Transform.Position.Y;
        Frame.Run();
        controller.SimpleMove(Vector3.Zero);
        Assert.Equal(height, controller.Transform.Position.Y, 0.05f);
    }

    [Theory]
    [InlineData(typeof(SphereCollider))]
    [InlineData(typeof(CapsuleCollider))]
    [InlineData(typeof(BoxCollider))]
    public void Every_shape_stops_it(Type shape)
    {
        var obstacle = new GameObject("obstacle", shape).Transform;
        (obstacle.Position, obstacle.LocalScale) = (new Vector3(4f, 0f, 0f), new Vector3(4f));
        var controller = Controller(Vector3.Zero);
        controller.Move(new Vector3(1.7f, 0f, 0f));
        Assert.Equal(1.5f, controller.Transform.Position.X, 0.06f);
    }

    [Theory]
    [InlineData(0.3f, 2f)]
    [InlineData(0.3f, 0.5f)]
    [InlineData(0.3f, 5f)]
    [InlineData(0.2f, 2f)]
    [InlineData(0.3f, 2f, 0f, 144)]
    [InlineData(0.34f, 0.5f, 60f, 144)]
    [InlineData(0.3f, 5f, 75f, 20)]
    public void Stairs_are_climbed_and_walked_down_on_the_ground(float height, float speed, float direction = 0f, int frameRate = 50)
    {
        Time.Clock = new FixedStepClock(1.0 / frameRate);
        const int steps = 5;
        const float depth = 0.4f;
        Box(new Vector3(0f, -0.5f, 0f), new Vector3(200f, 1f, 200f));
        for (var step = 0; step < steps; step++)
        {
            var length = 2f * depth * (steps - step) + 4f;
            Box(new Vector3(8f, height * (step + 0.5f), 0f), new Vector3(length, height, 200f));
        }
        var controller = Controller(new Vector3(2f, 1f, 0f));
        controller.GetComponent<CapsuleCollider>()!.Radius = 0.3f;
        Walk(controller, Vector3.Zero);
        var velocity = Vector3.Transform(new Vector3(speed, 0f, 0f), Rotations.Euler(0f, direction, 0f));
        var (highest, airborne) = (0f, 0);
        var start = controller.Transform.Position.Y;
        for (var frame = 0; controller.Transform.Position.X < 14f; frame++)
        {
            Assert.True(frame < 8000, $"It is stuck at {controller.Transform.Position}.");
            Frame.Run();
            airborne += controller.SimpleMove(velocity) ? 0 : 1;
            highest = MathF.Max(highest, controller.Transform.Position.Y - start);
        }
        Assert.Equal(steps * height, highest, 0.02f);
        Assert.Equal(start, controller.Transform.Position.Y, 0.02f);
        Assert.Equal(0, airborne);
    }

    [Theory]
    [InlineData(20f, 5f)]
    [InlineData(40f, 3f)]
    public void It_stays_on_the_ground_down_a_slope_and_a_wall_still_stops_it(float slope, float speed)
    {
        Box(Vector3.Zero, new Vector3(200f, 1f, 100f)).Rotation = Rotations.Euler(0f, 0f, -slope);
        var controller = Controller(new Vector3(0f, 2f, 0f));
        Walk(controller, Vector3.Zero);
        for (var frame = 0; frame < 100; frame++)
        {
            Frame.Run();
            Assert.True(controller.SimpleMove(new Vector3(speed, 0f, 0f)));
        }
        var x = controller.Transform.Position.X;
        Box(controller.Transform.Position + new Vector3(2f, 0f, 0f), new Vector3(1f, 10f, 10f));
        Walk(controller, new Vector3(speed, 0f, 0f));
        Assert.Equal(x + 1f, controller.Transform.Position.X, 0.05f);
    }

    [Theory]
    [InlineData(20f, 0f, 20)]
    [InlineData(20f, 0f, 144)]
    [InlineData(0f, 20f, 20)]
    [InlineData(0f, 20f, 144)]
    public void Where_the_ceiling_gets_too_low_it_stops_and_slides_along(float ceiling, float ground, int frameRate)
    {
        Time.Clock = new FixedStepClock(1.0 / frameRate);
        Box(new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 400f)).Rotation = Rotations.Euler(0f, 0f, ground);
        Box(new Vector3(0f, 5f, 0f), new Vector3(40f, 1f, 400f)).Rotation = Rotations.Euler(0f, 0f, -ceiling);
        var controller = Controller(new Vector3(4f, 2.6f, 0f));
        controller.GetComponent<CapsuleCollider>()!.Height = 2f;
        Walk(controller, new Vector3(4f, 0f, 0f), seconds: 2f);
        var stopped = controller.Transform.Position;
        Walk(controller, new Vector3(4f, 0f, 4f), seconds: 1f);
        Assert.Equal(stopped.X, controller.Transform.Position.X, 0.01f);
        Assert.Equal(4f, controller.Transform.Position.Z - stopped.Z, 0.3f);
    }

    private static Transform Box(Vector3 center, Vector3 size)
    {
        var box = new GameObject("box").AddComponent<BoxCollider>();
        box.Size = size;
        box.Transform.Position = center;
        return box.Transform;
    }

    private static CharacterController Controller(Vector3 position)
    {
        var controller = new GameObject("walker").AddComponent<CharacterController>();
        controller.Transform.Position = position;
        return controller;
    }

    private static void Walk(CharacterController controller, Vector3 velocity, float seconds = 1.5f)
    {
        for (var end = Time.Now + seconds; Time.Now < end;)
        {
            Frame.Run();
            controller.SimpleMove(velocity);
        }
    }
}
