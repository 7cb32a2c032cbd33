using System.Numerics;

namespace Brennik;

/// <summary>The base of the audio controllers: a source that may follow an object.</summary>
public abstract class AudioController(AudioItem item, AudioSourcePool pool, AudioSource source) : IAudioController
{
    /// <summary>The transform that the sound follows.</summary>
    private Transform? trans3D;

    /// <summary>What a repeating sound ends with, since nobody holds it.</summary>
    private ActiveReference? owner;

    private bool isFinished;

    [ScriptMember] public abstract bool IsPlaying { get; }

    [ScriptMember] public abstract float LeftTime { get; }

    protected AudioItem Item { get; } = item;

    protected AudioSource Source { get; } = source;

    [ScriptMember] public abstract void Play();

    [ScriptMember] public abstract void Update();

    [ScriptMember] public abstract void Stop();

    [ScriptMember] public WaitInstruction? WaitFinish() => new WaitAudioFinish(this);

    [ScriptMember]
    public void SetPosition(Vector3 position)
    {
        if (Source != null)
            Source.Transform.Position = position;
    }

    [ScriptMember] public void SetTransform(Transform? transform) => trans3D = transform;

    [ScriptMember]
    public void FinshAudio()
    {
        if (isFinished)
            return;
        isFinished = true;
        Item.ReducePlayingCount(this);
        pool.Free(Source);
    }

    [ScriptMember] public override string ToString() => Item.Name;

    internal void EndWith(Transform owner) => this.owner = new ActiveReference(owner);

    /// <summary>Whether it plays on until it is stopped.</summary>
    protected abstract bool IsRepeating { get; }

    protected void FollowTransform()
    {
        if (IsRepeating && owner is { Target: null })
        {
            owner = null;
            Stop();
        }
        if (trans3D == null || Source == null)
            return;
        Source.Transform.SetPositionAndRotation(trans3D.Position, trans3D.Rotation);
        Source.Transform.LocalScale = trans3D.LocalScale;
    }
}
