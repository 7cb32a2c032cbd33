using System.Runtime.InteropServices;
using SharpGLTF.Schema2;

namespace Packer;

/// <summary>Converts a glTF animation to a clip with the same keys and interpolation.</summary>
internal static class ModelClip
{
    public static AnimationClip Convert(SharpGLTF.Schema2.Animation animation, ModelNodes nodes, Action<string> warn)
    {
        var tracks = new List<ClipTrack>();
        foreach (var channel in animation.Channels)
        {
            var track = channel.TargetNodePath switch
            {
                PropertyPath.translation => Track(channel.GetTranslationSampler(), TransformProperty.Position, ModelImporter.Mirror),
                PropertyPath.rotation => Track(channel.GetRotationSampler(), TransformProperty.Rotation, ModelImporter.Mirror),
                PropertyPath.scale => Track(channel.GetScaleSampler(), TransformProperty.Scale, static scale => scale),
                _ => null,
            };
            if (track is null || channel.TargetNode is null)
            {
                warn("animations of anything but position, rotation and scale are left out");
            }
            else if (nodes.PathOf(channel.TargetNode) is { } path)
            {
                track.Path = path;
                tracks.Add(track);
            }
        }

        var clip = DataAsset.Create<AnimationClip>();
        clip.Tracks = [.. tracks];
        return clip;
    }

    private static ClipTrack Track<T>(IAnimationSampler<T> sampler, TransformProperty property, Func<T, T> convert) where T : unmanaged
    {
        var isCubic = sampler.InterpolationMode == AnimationInterpolationMode.CUBICSPLINE;
        (float Time, T[] Values)[] keys = isCubic
            ? [.. sampler.GetCubicKeys().Select(static key => (key.Key, new[] { key.Value.TangentIn, key.Value.Value, key.Value.TangentOut }))]
            : [.. sampler.GetLinearKeys().Select(static key => (key.Key, new[] { key.Value }))];
        return new ClipTrack
        {
            Property = property,
            Interpolation = isCubic ? KeyInterpolation.Cubic
                : sampler.InterpolationMode == AnimationInterpolationMode.STEP ? KeyInterpolation.Step : KeyInterpolation.Linear,
            Times = [.. keys.Select(static key => key.Time)],
            Values = [.. MemoryMarshal.Cast<T, float>(keys.SelectMany(static key => key.Values).Select(convert).ToArray())],
        };
    }
}
