using System.Numerics;

namespace Brennik;

/// <summary>
/// Drives a sound: play it, update it in each frame while it plays, and finish it once it doesn't, which gives back its
/// source and its slot in the concurrency limits.
/// </summary>
public interface IAudioController : IAudioPlayer
{
    /// <summary>What is left of the current clip, in seconds at its normal pitch.</summary>
    float LeftTime { get; }

    void SetPosition(Vector3 position);

    /// <summary>Follows an object from the next update on.</summary>
    void SetTransform(Transform? transform);

    void Play();

    void Update();

    void FinshAudio();
}
