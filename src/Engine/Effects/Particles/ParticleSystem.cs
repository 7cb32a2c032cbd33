using System.Numerics;

namespace Engine;

/// <summary>Emits and simulates particles on the CPU; the <see cref="ParticleSystemRenderer"/> beside it draws them.</summary>
[Requires(typeof(ParticleSystemRenderer))]
[ScriptType("Engine.ParticleSystem")]
public sealed partial class ParticleSystem : Behaviour, IEffect
{
    /// <summary>
    /// What effect culling does to a system. Scripts play, pause and stop it independently of that, and find it as they left it.
    /// </summary>
    public static readonly Overridable<ParticleSystem, ParticleHalt> HaltState =
        new(static system => ref system.halt);

    private ParticleHalt halt;
    private bool isPaused;
    private bool isEmitting;
    private bool hasStarted;
    private bool wasStopped;

    /// <summary>Whether the system stands still only because its object is inactive.</summary>
    private bool isInterrupted;

    /// <summary>True while the system isn't paused and is emitting or has live particles.</summary>
    [ScriptMember] public bool IsPlaying => !IsPaused && IsAlive;

    [ScriptMember] public bool IsPaused => isPaused || (halt == ParticleHalt.Pause && IsAlive);

    /// <summary>True from <see cref="Play"/> until <see cref="Stop"/> or the end of the last cycle.</summary>
    [ScriptMember] public bool IsEmitting => isEmitting && halt != ParticleHalt.Mute;

    /// <summary>True while the system is emitting or has live particles, paused or not.</summary>
    [ScriptMember] public bool IsAlive => isEmitting || Particles.Count > 0;

    [ScriptMember] public int ParticleCount => Particles.Count;

    /// <summary>A system that is disabled now goes on where it was when it is enabled again. Otherwise it starts anew.</summary>
    public bool KeepStateOnDisable { get; set; }

    /// <summary>Runs the system on unscaled time, so that it also moves while the game is paused.</summary>
    public bool IgnoresTimeScale { get; set; }

    internal ParticleBuffer Particles { get; } = new();

    /// <summary>Set by the renderer beside the system while both are running.</summary>
    internal ParticleSystemRenderer? Renderer { get; set; }

    /// <summary>Sets <see cref="IgnoresTimeScale"/> of all systems on an object and below it.</summary>
    public static void SetIgnoresTimeScale(GameObject root, bool ignores)
    {
        var systems = ListPool<ParticleSystem>.Take();
        root.GetComponentsInChildren(systems, includeInactive: true);
        foreach (var system in systems)
            system.IgnoresTimeScale = ignores;
        ListPool<ParticleSystem>.Return(systems);
    }

    /// <summary>Resumes a paused system, or starts emitting from the beginning; live particles stay.</summary>
    [ScriptMember]
    public void Play(bool withChildren = true) => Apply(withChildren, 0, static (system, _) =>
    {
        var resumes = system.isPaused && !system.wasStopped;
        system.isPaused = false;
        if (!resumes && !system.isEmitting && (system.IsActiveAndEnabled || system.isInterrupted))
            system.StartEmitting();
    });

    /// <summary>Freezes the particles and the emission until <see cref="Play"/>.</summary>
    [ScriptMember]
    public void Pause(bool withChildren = true) => Apply(withChildren, 0, static (system, _) => system.isPaused |= system.IsAlive);

    /// <summary>Stops emitting; live particles finish their lives.</summary>
    [ScriptMember]
    public void Stop(bool withChildren = true) => Apply(withChildren, 0, static (system, _) =>
    {
        system.isEmitting = system.isPaused = false;
        system.wasStopped = true;
    });

    /// <summary>Removes all live particles.</summary>
    [ScriptMember]
    public void Clear(bool withChildren = true) => Apply(withChildren, 0, static (system, _) =>
    {
        system.Particles.Clear();
        system.NotifyRenderer();
    });

    /// <summary>Advances the system by a time of the caller's choice and leaves it paused.</summary>
    /// <param name="seconds">Multiplied by <see cref="SimulationSpeed"/>; the time scale doesn't apply.</param>
    /// <param name="withChildren">Also advances the systems on the active descendants.</param>
    /// <param name="restart">Removes the particles and starts from the beginning first.</param>
    [ScriptMember, Finite]
    public void Simulate(float seconds, bool withChildren = true, bool restart = true) =>
        Apply(withChildren, (seconds, restart), static (system, request) =>
        {
            if (request.restart)
                system.Particles.Clear();
            if (request.restart || !system.hasStarted)
                system.StartEmitting();
            system.Advance(request.seconds);
            system.isPaused = true;
        });

    /// <summary>Copies live particles, oldest first, and returns how many fit.</summary>
    public int GetParticles(Span<Particle> target)
    {
        var count = Math.Min(target.Length, Particles.Count);
        for (var i = 0; i < count; i++)
        {
            ref readonly var particle = ref Particles.Items[i];
            var lifetime = 1f / particle.AgingRate;
            target[i] = new Particle(
                particle.Position,
                particle.Velocity,
                new Vector3(0f, 0f, -particle.Rotation),
                new Vector3(particle.CurrentSize(SizeOverLifetime)),
                Color32.From(Color.From(particle.CurrentColor(ColorOverLifetime)).ToSrgb()),
                lifetime,
                lifetime * (1f - particle.Age),
                particle.Seed);
        }
        return count;
    }

    void IEffect.Advance(float seconds)
    {
        if (IsPlaying && !IsCulled())
            Advance(IgnoresTimeScale ? Time.UnscaledDeltaTime : seconds);
        else
            previousPosition = Transform.Position;
    }

    protected override void OnEnable()
    {
        EffectLoop.Add(this);
        if (GetComponent<ParticleSystemRenderer>() is { IsRunning: true } renderer)
            renderer.Attach(this);
        if (PlayOnEnable && !isInterrupted)
            Play(withChildren: false);
        isInterrupted = false;
    }

    protected override void OnDisable()
    {
        EffectLoop.Remove(this);
        isInterrupted = KeepStateOnDisable;
        if (!isInterrupted)
            OnFreed();
    }

    protected override void OnFreed()
    {
        isInterrupted = isEmitting = isPaused = hasStarted = false;
        Clear(withChildren: false);
    }

    /// <summary>A system without a running renderer is never culled: something else may be drawing its particles.</summary>
    private bool IsCulled() => Renderer != null && !Renderer.IsVisible && CullingMode switch
    {
        ParticleCullingMode.Pause => true,
        ParticleCullingMode.Automatic => Loop && isEmitting && time > StartLifetime.ConstantMax,
        _ => false,
    };

    private void NotifyRenderer() => Renderer.OrNull()?.OnParticlesChanged();

    private void Apply<T>(bool withChildren, T argument, Action<ParticleSystem, T> action)
    {
        action(this, argument);
        if (!withChildren)
            return;
        var systems = ListPool<ParticleSystem>.Take();
        GameObject.GetComponentsInChildren(systems);
        foreach (var system in systems)
        {
            if (system != this)
                action(system, argument);
        }
        ListPool<ParticleSystem>.Return(systems);
    }
}
