namespace Engine;

/// <summary>A clip that an animation track blends into an animator in the current frame. Each track is a layer of its own.</summary>
internal readonly record struct TimelineSample(TimelineTrack Track, AnimationClip Clip, float Time, float Weight);
