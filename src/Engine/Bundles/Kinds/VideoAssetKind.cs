namespace Engine;

/// <summary>MP4 and WebM files, stored unchanged.</summary>
internal sealed class VideoAssetKind() : AssetKind<byte[], VideoClip>("video")
{
    protected override byte[] Read(byte[] content, AssetSource source) => content;

    protected override VideoClip Make(byte[] decoded, AssetSource source) => new(source.ObjectName, decoded);
}
