namespace Engine;

/// <summary>The clips of a model. Hand-written clips are data assets instead, since they may refer to other assets.</summary>
internal sealed class AnimationClipAssetKind() : AssetKind<AnimationClip, AnimationClip>("animation")
{
    protected override AnimationClip Read(byte[] content, AssetSource source)
    {
        var clip = SavedData.Read<AnimationClip>(content);
        clip.Name = source.ObjectName;
        clip.Compile();
        return clip;
    }

    protected override AnimationClip Make(AnimationClip decoded, AssetSource source) => decoded;
}
