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

    private static CharacterController Controller(Vector3 position)
    {
        var controller = new GameObject("walker").AddComponent<CharacterController>();
        controller.Transform.Position = position;
        return controller;
    }

    private static void Walk(CharacterController controller, Vector3 velocity)
    {
        for (var frame = 0; frame < 75; frame++)
        {
            Frame.Run();
            controller.SimpleMove(velocity);
        }
    }
}
