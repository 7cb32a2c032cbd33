using System.Numerics;

namespace Benchmarks;

/// <summary>What it costs to move 100,000 particles, build their quads and hand them to the GPU.</summary>
internal sealed class ManyParticles : Benchmark
{
    private const int Particles = 100_000;
    private const float Lifetime = 2f;
    private const double Goal = 2; // milliseconds

    public override bool NeedsDisplay => true;

    public override void Run()
    {
        Time.Clock = new FixedStepClock(1.0 / 60.0);
        new GameObject("camera").AddComponent<Camera>().Transform.Position = new Vector3(0f, 5f, -30f);
        var system = new GameObject("fountain").AddComponent<ParticleSystem>();
        system.MaxParticles = 2 * Particles;
        system.Emission.Rate = Particles / Lifetime;
        system.StartLifetime = Lifetime;
        system.StartSpeed = new ParticleCurve(8f, 12f);
        system.StartSize = 0.1f;
        system.Gravity = 9.81f;
        system.SizeOverLifetime = new ParticleCurve(AnimationCurve.Linear(0f, 1f, 1f, 0.2f));
        system.ColorOverLifetime = new ParticleColor(new Gradient { AlphaKeys = [new AlphaKey(1f, 0f), new AlphaKey(0f, 1f)] });
        system.CullingMode = ParticleCullingMode.AlwaysSimulate;
        while (Time.Now < 4f * Lifetime)
            Frame.Run();
        Timing.ReportFrame($"{system.ParticleCount:N0} particles moved, built and uploaded", Goal);
    }
}
