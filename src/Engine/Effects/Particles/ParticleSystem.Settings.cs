namespace Engine;

// The authored settings. Curves of start values run over the system's duration, the others over a particle's life.
public sealed partial class ParticleSystem
{
    /// <summary>No system holds more particles, whatever <see cref="MaxParticles"/> says.</summary>
    public const int ParticleLimit = 250_000;

    private const float MinDuration = 0.01f;
    private const float MaxSimulationSpeed = 100f;

    private bool hasReportedSettings;

    /// <summary>The length of one emission cycle in seconds.</summary>
    [Saved, ScriptMember] public float Duration { get; set; } = 5f;

    [Saved, ScriptMember] public bool Loop { get; set; } = true;

    [Saved, ScriptMember] public bool PlayOnEnable { get; set; } = true;

    /// <summary>Multiplies the frame time; 0 freezes the particles without pausing the system.</summary>
    [Saved, ScriptMember, Finite] public float SimulationSpeed { get; set; } = 1f;

    [Saved, ScriptMember] public ParticleSpace SimulationSpace { get; set; }

    [Saved, ScriptMember] public ParticleCullingMode CullingMode { get; set; }

    [Saved, ScriptMember] public int MaxParticles { get; set; } = 1000;

    /// <summary>Every run with the same seed is the same; 0 picks a new seed for each run.</summary>
    [Saved, ScriptMember] public uint RandomSeed { get; set; }

    /// <summary>Seconds from <see cref="Play"/> to the first cycle.</summary>
    [Saved, ScriptMember] public ParticleCurve StartDelay { get; set => field = value ?? field; } = 0f;

    [Saved, ScriptMember] public ParticleCurve StartLifetime { get; set => field = value ?? field; } = 5f;

    [Saved, ScriptMember] public ParticleCurve StartSpeed { get; set => field = value ?? field; } = 1f;

    [Saved, ScriptMember] public ParticleCurve StartSize { get; set => field = value ?? field; } = 1f;

    /// <summary>Degrees, clockwise as seen.</summary>
    [Saved, ScriptMember] public ParticleCurve StartRotation { get; set => field = value ?? field; } = 0f;

    /// <summary>Degrees a second, clockwise as seen.</summary>
    [Saved, ScriptMember] public ParticleCurve StartAngularVelocity { get; set => field = value ?? field; } = 0f;

    [Saved, ScriptMember] public ParticleColor StartColor { get; set => field = value ?? field; } = Color.White;

    /// <summary>Downward acceleration in the world, in metres a second squared; negative values lift.</summary>
    [Saved, ScriptMember] public float Gravity { get; set; }

    /// <summary>The rate at which particles lose their velocity, per second.</summary>
    [Saved, ScriptMember] public float Drag { get; set; }

    [Saved, ScriptMember] public ParticleEmission Emission { get; private set; } = new();

    [Saved, ScriptMember] public EmitterShape Shape { get; private set; } = new();

    /// <summary>Multiplies the start size; null keeps it.</summary>
    [Saved, ScriptMember] public ParticleCurve? SizeOverLifetime { get; set; }

    /// <summary>Multiplies the start colour; null keeps it.</summary>
    [Saved, ScriptMember] public ParticleColor? ColorOverLifetime { get; set; }

    [Saved, ScriptMember] public ParticleVelocity VelocityOverLifetime { get; private set; } = new();

    [Saved, ScriptMember] public TextureSheet Sheet { get; private set; } = new();

    private int Capacity => Math.Clamp(MaxParticles, 0, ParticleLimit);

    private float CycleLength => Duration >= MinDuration ? Duration : MinDuration;

    /// <summary>Logs one line for a system whose counts make no sense. It still runs, within the limits.</summary>
    private void CheckSettings()
    {
        if (hasReportedSettings || FindProblem() is not { } problem)
            return;
        hasReportedSettings = true;
        Log.Error($"The particle system '{Name}' has {problem}; it runs with at most {Capacity} particles.", this);
    }

    private string? FindProblem()
    {
        if (MaxParticles is < 0 or > ParticleLimit)
            return $"maxParticles {MaxParticles}, outside 0 to {ParticleLimit}";
        if (SimulationSpeed > MaxSimulationSpeed)
            return $"a simulation speed of {SimulationSpeed}, above {MaxSimulationSpeed}";
        if (!IsWithin(Emission.Rate, ParticleLimit / MinDuration))
            return $"an emission rate of {Emission.Rate.ConstantMax}";
        foreach (var burst in Emission.Bursts)
        {
            if (!IsWithin(burst.Count, ParticleLimit))
                return $"a burst of {burst.Count.ConstantMax} particles";
        }
        return null;
    }

    private static bool IsWithin(ParticleCurve count, float limit) => count.ConstantMax >= 0f && count.Magnitude <= limit;
}
