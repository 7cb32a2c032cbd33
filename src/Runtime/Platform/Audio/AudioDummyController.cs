/*
 * Answers every call of a controller without doing anything, so callers needn't check whether a
 * sound was refused. It holds no state, which lets one shared instance stand for any number of
 * refused plays.
 */
using System.Numerics;

namespace Brennik;

/// <summary>The null object returned for a sound that wasn't played.</summary>
[ScriptType]
public sealed class AudioDummyController : IAudioController
{
    private AudioDummyController()
    {
    }

    public static AudioDummyController Default { get; } = new();

    /// <summary>
    /// Makes AudioManager drop it from its list at the next frame.
    /// </summary>
    [ScriptMember] public bool IsPlaying => false;

    [ScriptMember] public float LeftTime => 0f;

    [ScriptMember] public WaitInstruction? WaitFinish() => null;

    [ScriptMember]
    public void Stop()
    {
    }

    [ScriptMember]
    public void SetPosition(Vector3 position)
    {
    }

    [ScriptMember]
    public void SetTransform(Transform? transform)
    {
    }

    [ScriptMember]
    public void Play()
    {
    }

    [ScriptMember]
    public void Update()
    {
    }

    [ScriptMember]
    public void FinshAudio()
    {
    }

    [ScriptMember] public override string ToString() => "silence";
}
