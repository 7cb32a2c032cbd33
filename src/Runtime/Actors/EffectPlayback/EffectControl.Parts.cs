namespace Brennik;

// The parts are those that the effect had when it first needed them, inactive ones included: what is attached later, such as somebody who
// rides on it, isn't stopped with it.
public sealed partial class EffectControl
{
    private ParticleSystem[]? particleSystems;
    private Animator[] animators = [];
    private Animation[] animations = [];

    /// <summary>The speed of the effect's clock and of all its parts.</summary>
    [ScriptMember, Finite]
    public float PlaybackSpeed
    {
        get;
        set
        {
            field = value;
            ApplySpeed();
        }
    } = 1f;

    public ParticleSystem[] ParticleSystems => Collected().particleSystems!;

    public Animator[] Animators => Collected().animators;

    public Animation[] Animations => Collected().animations;

    private EffectControl Collected()
    {
        if (particleSystems is null)
        {
            particleSystems = GetComponentsInChildren<ParticleSystem>(includeInactive: true);
            animators = GetComponentsInChildren<Animator>(includeInactive: true);
            animations = GetComponentsInChildren<Animation>(includeInactive: true);
            ApplySpeed();
        }
        return this;
    }

    private void ApplySpeed()
    {
        foreach (var system in ParticleSystems)
            system.SimulationSpeed = PlaybackSpeed;
        SetAnimationSpeed(PlaybackSpeed);
    }

    private void SetAnimationSpeed(float speed)
    {
        foreach (var animator in Animators)
            animator.Speed = speed;
        foreach (var animation in Animations)
            animation.DefaultState?.Speed = speed;
    }

    private void RestartParts()
    {
        // Resuming also undoes the pause of an earlier playback that was stopped while paused.
        ResumeParts();
        foreach (var animator in Animators)
            Reenable(animator);
        foreach (var animation in Animations)
        {
            if (animation.PlayAutomatically)
            {
                Reenable(animation);
            }
            else
            {
                animation.Stop();
                animation.OrNull()?.Play();
            }
        }
    }

    private void StopParts()
    {
        foreach (var system in ParticleSystems)
            system.OrNull()?.Stop(withChildren: false);
        foreach (var animator in Animators)
            animator.OrNull()?.Enabled = false;
        foreach (var animation in Animations)
        {
            if (animation.PlayAutomatically)
                animation.OrNull()?.Enabled = false;
            else
                animation.Stop();
        }
    }

    private void PauseParts()
    {
        foreach (var system in ParticleSystems)
            system.OrNull()?.Pause(withChildren: false);
        SetAnimationSpeed(0f);
    }

    private void ResumeParts()
    {
        foreach (var system in ParticleSystems)
            system.OrNull()?.Play(withChildren: false);
        ApplySpeed();
    }

    /// <summary>Parts stop while their object is hidden, and only those that play by themselves would start again.</summary>
    private void ContinueLoops()
    {
        foreach (var system in ParticleSystems)
        {
            if (system.Loop)
                system.OrNull()?.Play(withChildren: false);
        }
        foreach (var animation in Animations)
        {
            if (animation.DefaultState is { WrapMode: WrapMode.Loop or WrapMode.PingPong })
                animation.OrNull()?.Play();
        }
    }

    private static void Reenable(Behaviour part)
    {
        if (part == null)
            return;
        part.Enabled = false;
        part.Enabled = true;
    }
}
