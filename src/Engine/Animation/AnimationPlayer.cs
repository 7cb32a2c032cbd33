namespace Engine;

/// <summary>The base of the components that play clips on the transforms of their object and its descendants.</summary>
[ScriptType("Engine.AnimationPlayer")]
public abstract class AnimationPlayer : Behaviour
{
    private AnimationRig? rig;

    /// <summary>Raised in the animation step for each event of a clip that playback has passed.</summary>
    [ScriptMember] public event Action<AnimationEvent>? EventRaised;

    internal AnimationRig Rig => rig ??= new AnimationRig(GameObject);

    internal int PassIndex { get; set; }

    /// <summary>True from a start until the first pose has been written, which happens even if the object is invisible.</summary>
    internal bool NeedsFirstPose { get; private protected set; }

    private protected Queue<AnimationEvent> PendingEvents { get; } = new();

    /// <summary>Looks the animated transforms up again, after the hierarchy has changed.</summary>
    public virtual void Rebind()
    {
        rig?.Release();
        rig = null;
    }

    /// <summary>Advances playback and raises its callbacks.</summary>
    internal abstract void Advance(float seconds);

    /// <summary>Hands this frame's clips to the rig; false if the transforms are to be left alone.</summary>
    internal bool PreparePose()
    {
        Rig.Clear();
        var hasPose = CollectSamples(Rig);
        NeedsFirstPose = false;
        return hasPose;
    }

    protected override void OnEnable()
    {
        NeedsFirstPose = true;
        AnimationPass.Add(this);
    }

    protected override void OnDisable()
    {
        PendingEvents.Clear();
        AnimationPass.Remove(this);
    }

    /// <summary>The next use begins in the pose from before the animation.</summary>
    protected override void OnFreed()
    {
        if (!IsTearingDown)
            rig?.Release();
    }

    /// <inheritdoc cref="PreparePose"/>
    private protected abstract bool CollectSamples(AnimationRig target);

    /// <summary>Writes the current pose without waiting for the animation step.</summary>
    internal void PoseNow()
    {
        NeedsFirstPose = true;
        if (PreparePose())
            Rig.Apply();
    }

    private protected void RaisePendingEvents()
    {
        while (PendingEvents.TryDequeue(out var passed))
            EventRaised.Raise(passed);
    }
}
