using System.Numerics;

namespace Brennik;

/// <summary>The base of the audio controllers: a source that may follow an object.</summary>
public abstract class AudioController(AudioItem item, AudioSourcePool pool, AudioSource source) : IAudioController
{
    private PooledReference<Transform>? followed;

    private bool isFinished;

    [ScriptMember] public abstract bool IsPlaying { get; }

    [ScriptMember] public abstract float LeftTime { get; }

    /// <summary>Whether it was told to stop, and at most fades out.</summary>
    internal bool IsStopping { get; private set; }

    protected AudioItem Item { get; } = item;

    /// <summary>Null once the sound has finished, since another one may have the source by then.</summary>
    protected AudioSource? Source { get; private set; } = source;

    protected AudioItemPlayer Player { get; set; } = new(source, 0f, 0f, 0f);

    /// <summary>Whether it plays on until it is stopped.</summary>
    internal abstract bool IsEndless { get; }

    [ScriptMember]
    public virtual void Play()
    {
        IsStopping = false;
        Player.Play();
    }

    [ScriptMember] public abstract void Update();

    [ScriptMember]
    public void Stop()
    {
        IsStopping = true;
        Player.Stop();
    }

    [ScriptMember] public WaitInstruction? WaitFinish() => new WaitAudioFinish(this);

    [ScriptMember]
    public void SetPosition(Vector3 position) => Source.OrNull()?.Transform.Position = position;

    [ScriptMember] public void SetTransform(Transform? transform) => followed = transform == null ? null : new(transform);

    [ScriptMember]
    public void FinshAudio()
    {
        if (isFinished)
            return;
        isFinished = true;
        Item.ReducePlayingCount(this);
        if (Source != null)
            pool.Free(Source);
        Source = null;
        Player = new AudioItemPlayer(null, 0f, 0f, 0f);
    }

    [ScriptMember] public override string ToString() => Item.Name;

    internal bool StopIfEndless()
    {
        if (!IsEndless)
            return false;
        Stop();
        return true;
    }

    /// <summary>Ends it without the rest of its fade-out.</summary>
    internal void Cut() => Source.OrNull()?.Stop();

    /// <summary>An endless sound ends with the object's use; any other is heard out where that was.</summary>
    protected void FollowTransform()
    {
        if (followed is not { } reference || Source == null)
            return;
        if (reference.Target is { } target)
        {
            Source.Transform.SetPositionAndRotation(target.Position, target.Rotation);
            Source.Transform.LocalScale = target.LocalScale;
        }
        else
        {
            StopIfEndless();
        }
    }
}
