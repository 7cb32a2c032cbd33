namespace Brennik;

// The parts of the effect, inactive ones included.
public sealed partial class EffectControl
{
    private readonly Descendants<ParticleSystem> particleSystems;
    private readonly Descendants<Animator> animators;
    private readonly Descendants<Animation> animations;

    public EffectControl()
    {
        particleSystems = new Descendants<ParticleSystem>(this);
        animators = new Descendants<Animator>(this);
        animations = new Descendants<Animation>(this);
    }

    /// <summary>The speed of the effect's clock and of all its parts.</summary>
    [ScriptMember]
    public float PlaybackSpeed
    {
        get;
        set
        {
            field = value;
            ApplySpeed();
        }
    } = 1f;

    public ParticleSystem[] ParticleSystems => particleSystems.All;

    public Animator[] Animators => animators.All;

    public Animation[] Animations => animations.All;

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

    /// <summary>Plays the parts that don't begin again by themselves.</summary>
    private void PlayHiddenParts()
    {
        foreach (var system in ParticleSystems)
        {
            if (!system.IsPlaying)
                system.Play(withChildren: false);
        }
        foreach (var animation in Animations)
        {
            if (!animation.IsPlaying)
                animation.Play();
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

    private static void Reenable(Behaviour part)
    {
        if (part == null)
            return;
        part.Enabled = false;
        part.Enabled = true;
    }
}
