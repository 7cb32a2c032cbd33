namespace Engine;

/// <summary>TrueType and OpenType files as they are.</summary>
internal sealed class FontAssetKind() : AssetKind<Font, Font>("font")
{
    protected override Font Read(byte[] content, AssetSource source) => new(content);

    protected override Font Make(Font decoded, AssetSource source) => decoded;
}
