namespace Engine;

/// <summary>What a voice plays after its clip. It is made ahead, since the mixer allocates nothing.</summary>
/// <param name="Clip">Begins with its first frame.</param>
/// <param name="Gain">Its volume, where the volume of the clip before it is 1.</param>
/// <param name="Pitch">The same for the pitch.</param>
internal sealed record NextClip(AudioClip Clip, float Gain, float Pitch)
{
    public VoiceSamples Samples { get; } = new(Clip);
}
