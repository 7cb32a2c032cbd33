namespace Brennik;

/// <summary>Estimates how much of the screen a group of particle systems can cover at its peak, for content checks.</summary>
public static class ParticleSystemUtil
{
    private const int SampleCount = 10;

    /// <summary>The largest sum of particle sizes at ten evenly spaced times while the systems are active.</summary>
    public static float CaleParticleMaxTotalSize(IReadOnlyList<ParticleSystem> systems)
    {
        var duration = systems.Select(EndTime).DefaultIfEmpty().Max();
        var peak = 0f;
        for (var i = 0; i < SampleCount && duration > 0f; i++)
        {
            var time = duration * i / SampleCount;
            var total = systems.Where(system => system.StartDelay.ConstantMax <= time && time <= EndTime(system))
                .Sum(system => EvaluateParticlePlanSize(system, time - system.StartDelay.ConstantMax) * CalcParticleCountInPerSecond(system));
            peak = MathF.Max(peak, total);
        }
        return peak;
    }

    /// <summary>How many particles are alive at once.</summary>
    public static int CalcParticleCountInPerSecond(ParticleSystem system)
    {
        if (!system.Emission.Enabled)
            return 0;
        var rate = system.Emission.Bursts is [var first, ..] ? first.MaxCount : Mean(system.Emission.Rate);
        return Math.Min((int)MathF.Ceiling(rate * CalcParitcleAvgLifeTime(system)), system.MaxParticles);
    }

    /// <summary>The size of a particle some seconds after the emission started.</summary>
    public static float EvaluateParticlePlanSize(ParticleSystem system, float time) => BaseSize(system) * (system.SizeOverLifetime?.Evaluate(time) ?? 1f);

    public static float CalcParticlePlanMaxSize(ParticleSystem system) => BaseSize(system) * system.SizeOverLifetime switch
    {
        null => 1f,
        { CurveMax: { } curve } => curve.Keys.Select(static key => key.Value).Append(0f).Max(),
        var constant => constant.ConstantMax,
    };

    public static float CalcParitcleAvgLifeTime(ParticleSystem system) => Mean(system.StartLifetime);

    private static float BaseSize(ParticleSystem system) => MathF.Max(system.StartSize.ConstantMin, system.StartSize.ConstantMax);

    private static float EndTime(ParticleSystem system) => system.StartDelay.ConstantMax + system.StartLifetime.ConstantMax;

    private static float Mean(ParticleCurve curve) => (curve.ConstantMin + curve.ConstantMax) * 0.5f;
}
