namespace Brennik;

/// <summary>Waits until a sound no longer plays.</summary>
public sealed class WaitAudioFinish(IAudioPlayer player) : WaitInstruction
{
    public override bool KeepWaiting => player.IsPlaying;
}
