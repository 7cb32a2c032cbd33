namespace Runtime.Tests.Render;

public sealed class ParticleTests : PipelineTest
{
    [Fact]
    public void A_particle_without_a_material_is_a_soft_dot()
    {
        var particles = new GameObject("particles").AddComponent<ParticleSystem>();
        (particles.StartSpeed, particles.StartSize, particles.StartLifetime) = (0f, 3f, 100f);
        particles.Emit(1);
        Frame.Run();
        Assert.InRange(Draw(0.5f, 0.5f).R, 200, 255);
        var size = 1.4f / (2f * 5f * MathF.Tan(Camera.FieldOfView / 2f * Maths.DegreesToRadians));
        Assert.InRange(Draw(0.5f, 0.5f + size * 0.9f).R, 1, 150);
        Assert.Equal(0, Draw(0.5f + size / Camera.Aspect, 0.5f + size).R);
    }
}
