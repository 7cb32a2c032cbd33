namespace Engine;

/// <summary>The properties of a video as it is decoded.</summary>
/// <param name="Width">In pixels.</param>
/// <param name="Height">In pixels.</param>
/// <param name="FrameRate">Frames a second; a variable rate is converted to its average.</param>
/// <param name="Seconds">The length that the container states, or 0.</param>
/// <param name="HasSound">Whether there is an audio track.</param>
internal sealed record VideoInfo(int Width, int Height, double FrameRate, double Seconds, bool HasSound)
{
    public long FrameCount => (long)Math.Round(Seconds * FrameRate);

    public int BytesPerFrame => Width * Height * 4;
}
