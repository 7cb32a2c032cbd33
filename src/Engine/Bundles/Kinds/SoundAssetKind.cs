namespace Engine;

/// <summary>Ogg Vorbis and WAV files as they are.</summary>
internal sealed class SoundAssetKind() : AssetKind<AudioClip, AudioClip>("sound")
{
    protected override AudioClip Read(byte[] content, AssetSource source) =>
        AudioClip.Decode(source.ObjectName, content) ?? throw new InvalidDataException("it is no sound");

    protected override AudioClip Make(AudioClip decoded, AssetSource source) => decoded;
}
