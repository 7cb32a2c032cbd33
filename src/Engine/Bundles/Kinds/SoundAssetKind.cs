namespace Engine;

/// <summary>Ogg Vorbis and WAV files as they are.</summary>
internal sealed class SoundAssetKind() : AssetKind<AudioClip, AudioClip>("sound")
{
    protected override AudioClip Read(byte[] content, AssetSource source) => AudioClip.Read(source.ObjectName, content);

    protected override AudioClip Make(AudioClip decoded, AssetSource source) => decoded;
}
