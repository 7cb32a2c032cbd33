namespace Brennik;

/// <summary>A sound that was started.</summary>
public interface IAudioPlayer
{
    bool IsPlaying { get; }

    /// <summary>Something that a routine can wait for; null if nothing ever played.</summary>
    WaitInstruction? WaitFinish();

    /// <summary>Ends the sound, after its fade-out if it has one.</summary>
    void Stop();
}
