using System.Numerics;

namespace SrpEngine.Taa;

/// <summary>The sub-pixel jitter sequence and the projections that apply it.</summary>
public static class Utils
{
    private const int k_SampleCount = 8;

    private static readonly PerGame<int> sampleIndex = new();

    /// <summary>The next point of the Halton (2, 3) cycle, from −0.5 to 0.5 pixels.</summary>
    public static Vector2 GenerateRandomOffset()
    {
        var index = sampleIndex.Value + 1;
        sampleIndex.Value = index % k_SampleCount;
        return new Vector2(HaltonSeq.Get(index, 2) - 0.5f, HaltonSeq.Get(index, 3) - 0.5f);
    }

    /// <summary>The camera's projection with its frustum moved by an offset in pixels.</summary>
    public static Matrix4 GetJitteredPerspectiveProjectionMatrix(Camera camera, Vector2 offset)
    {
        var projection = camera.Projection;
        projection.M02 += 2f * offset.X / camera.PixelWidth;
        projection.M12 += 2f * offset.Y / camera.PixelHeight;
        return projection;
    }

    /// <inheritdoc cref="GetJitteredPerspectiveProjectionMatrix"/>
    public static Matrix4 GetJitteredOrthographicProjectionMatrix(Camera camera, Vector2 offset)
    {
        var projection = camera.Projection;
        projection.M03 -= 2f * offset.X / camera.PixelWidth;
        projection.M13 -= 2f * offset.Y / camera.PixelHeight;
        return projection;
    }
}
