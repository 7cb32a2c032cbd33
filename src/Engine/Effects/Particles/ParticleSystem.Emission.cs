using System.Numerics;

namespace Engine;

// The time step and the birth of particles.
public sealed partial class ParticleSystem
{
    private const float MaxStepSeconds = 0.05f;

    /// <summary>Longer advances are cut short, so that an absurd speed or time can't hang the frame.</summary>
    private const float MaxAdvanceSeconds = 60f;

    /// <summary>Particles that die at birth never fill the system, so its capacity alone doesn't bound the work of emitting.</summary>
    private const int MaxSpawnsPerSecond = 4 * ParticleLimit;

    private const float MinLifetime = 1e-4f;

    private ParticleRandom random = new((uint)RandomNumbers.Range(1, int.MaxValue));

    /// <summary>Seconds since the first cycle began; negative during the start delay.</summary>
    private double time;

    /// <summary>The fraction of a particle that the emission rate has accumulated.</summary>
    private float emissionDebt;

    /// <summary>How many more particles the current advance may emit.</summary>
    private int spawnBudget;

    private Vector3 previousPosition;
    private bool isFirstStep;

    private float CyclePhase => (float)(Math.Max(time, 0.0) % CycleLength) / CycleLength;

    /// <summary>Emits particles at once, whether or not the system is emitting.</summary>
    [ScriptMember]
    public void Emit(int count)
    {
        var motion = CurrentMotion();
        for (var i = Math.Min(count, Capacity - Particles.Count); i > 0; i--)
            Spawn(CyclePhase, 0f, Vector3.Zero, motion);
        NotifyRenderer();
    }

    private void StartEmitting()
    {
        CheckSettings();
        random = new ParticleRandom(RandomSeed != 0 ? RandomSeed : (uint)RandomNumbers.Range(1, int.MaxValue));
        time = -MathF.Max(StartDelay.Evaluate(0f, random.Next()), 0f);
        emissionDebt = 0f;
        isEmitting = hasStarted = true;
        wasStopped = false;
        isFirstStep = true;
    }

    private void Advance(float seconds)
    {
        spawnBudget = MaxSpawnsPerSecond * (seconds > 1f ? (int)MathF.Min(seconds, MaxAdvanceSeconds) : 1);
        seconds = MathF.Min(seconds * MathF.Min(SimulationSpeed, MaxSimulationSpeed), MaxAdvanceSeconds);
        var position = Transform.Position;
        // An effect is often placed just after it was enabled; that jump must not leave a streak of particles.
        var travel = isFirstStep ? Vector3.Zero : position - previousPosition;
        previousPosition = position;
        if (seconds > 0f)
        {
            isFirstStep = false;
            var motion = CurrentMotion();
            var steps = (int)MathF.Ceiling(seconds / MaxStepSeconds);
            for (var left = steps - 1; left >= 0; left--)
            {
                Particles.Advance(motion, seconds / steps);
                if (isEmitting)
                    EmitOver(new EmissionStep(seconds / steps, motion, travel / seconds, travel * left / steps));
            }
        }
        NotifyRenderer();
    }

    private ParticleMotion CurrentMotion()
    {
        var gravity = new Vector3(0f, -Gravity, 0f);
        if (SimulationSpace == ParticleSpace.Local && Gravity != 0f)
            gravity = Transform.DirectionToLocal(gravity);
        return new ParticleMotion(gravity, Drag, VelocityOverLifetime.Enabled ? VelocityOverLifetime : null);
    }

    private void EmitOver(in EmissionStep step)
    {
        var start = Math.Max(time, 0.0);
        time += step.Seconds;
        var length = CycleLength;
        var firstCycle = Math.Floor(start / length);
        for (var cycle = firstCycle; cycle * length < time; cycle++)
        {
            var cycleStart = cycle * length;
            var now = time - cycleStart;
            if (Emission.Enabled && halt != ParticleHalt.Mute)
                EmitInCycle(Math.Max(start - cycleStart, 0.0), Math.Min(now, length), now, step);
            if (!Loop && now >= length)
            {
                isEmitting = false;
                return;
            }
        }
    }

    /// <summary>Emits what is due between two times of a cycle; each particle is aged from its birth to the end of the step.</summary>
    private void EmitInCycle(double from, double to, double now, in EmissionStep step)
    {
        foreach (var burst in Emission.Bursts)
        {
            if (burst.Time < from || burst.Time >= to)
                continue;
            var phase = burst.Time / CycleLength;
            var burstCount = MathF.Round(burst.Count.Evaluate(phase, random.Next()));
            for (var i = Reserve(burstCount); i > 0; i--)
                Spawn(phase, (float)(now - burst.Time), step);
        }
        var rate = Emission.Rate.Evaluate((float)(from + to) / 2f / CycleLength, random.Next());
        if (!(rate > 0f))
            return;
        var due = MathF.Min(emissionDebt + rate * (float)(to - from), ParticleLimit);
        emissionDebt = due - MathF.Floor(due);
        for (var i = Reserve(due) - 1; i >= 0; i--)
        {
            var birth = Math.Max(to - (emissionDebt + i) / rate, from);
            Spawn((float)birth / CycleLength, (float)(now - birth), step);
        }
    }

    /// <summary>How many of the requested particles may be emitted; they are taken from the budget.</summary>
    private int Reserve(float count)
    {
        var granted = count >= 1f ? (int)MathF.Min(count, Math.Clamp(Capacity - Particles.Count, 0, spawnBudget)) : 0;
        spawnBudget -= granted;
        return granted;
    }

    private void Spawn(float phase, float age, in EmissionStep step) =>
        Spawn(phase, age, step.EmitterLag + step.EmitterVelocity * age, step.Motion);

    /// <param name="phase">The fraction of the cycle at the particle's birth.</param>
    /// <param name="age">The seconds since its birth.</param>
    /// <param name="emitterLag">How far the emitter has moved since then.</param>
    /// <param name="motion">Moves the particle by its age.</param>
    private void Spawn(float phase, float age, Vector3 emitterLag, in ParticleMotion motion)
    {
        var (position, direction) = Shape.Sample(ref random);
        var velocity = direction * StartSpeed.Evaluate(phase, random.Next());
        if (SimulationSpace == ParticleSpace.World)
        {
            position = Transform.PointToWorld(position) - emitterLag;
            velocity = Transform.VectorToWorld(velocity);
        }
        var particle = new ParticleState
        {
            Position = position,
            Velocity = velocity,
            AgingRate = 1f / MathF.Max(StartLifetime.Evaluate(phase, random.Next()), MinLifetime),
            StartSize = StartSize.Evaluate(phase, random.Next()),
            StartColor = StartColor.EvaluateLinear(phase, random.Next()),
            Rotation = StartRotation.Evaluate(phase, random.Next()),
            AngularVelocity = StartAngularVelocity.Evaluate(phase, random.Next()),
            Seed = random.NextSeed(),
        };
        if (motion.Move(ref particle, age, motion.Damping(age)))
            Particles.Add(particle);
    }

    /// <param name="Seconds">The length of the step.</param>
    /// <param name="Motion">The forces during the step.</param>
    /// <param name="EmitterVelocity">In the world; it spreads new particles along a moving emitter's path.</param>
    /// <param name="EmitterLag">How far the emitter has still to move from the end of this step to its present position.</param>
    private readonly record struct EmissionStep(float Seconds, ParticleMotion Motion, Vector3 EmitterVelocity, Vector3 EmitterLag);
}
