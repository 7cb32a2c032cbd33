using System.Numerics;

namespace Engine;

/// <summary>Converts equirectangular panoramas to cubemap faces.</summary>
internal static class Panorama
{
    // Forward, right and up of each face as seen from the centre of the cube, in OpenGL's order.
    private static readonly (Vector3 Forward, Vector3 Right, Vector3 Up)[] Faces =
    [
        (Vector3.UnitX, -Vector3.UnitZ, Vector3.UnitY),
        (-Vector3.UnitX, Vector3.UnitZ, Vector3.UnitY),
        (Vector3.UnitY, Vector3.UnitX, -Vector3.UnitZ),
        (-Vector3.UnitY, Vector3.UnitX, Vector3.UnitZ),
        (Vector3.UnitZ, Vector3.UnitX, Vector3.UnitY),
        (-Vector3.UnitZ, -Vector3.UnitX, Vector3.UnitY),
    ];

    /// <summary>The six faces with their mip chains. Unlike other images, their rows run from the top down.</summary>
    public static ImageData[][] ToCubeFaces(ImageData panorama, bool linear)
    {
        // Four faces around the horizon keep the panorama's resolution.
        var size = Math.Max(panorama.Width / 4, 1);
        return [.. Faces.Select(face => MipMaps.Generate(RenderFace(panorama, size, face.Forward, face.Right, face.Up), linear))];
    }

    private static ImageData RenderFace(ImageData panorama, int size, Vector3 forward, Vector3 right, Vector3 up)
    {
        var texels = new byte[size * size * 4];
        for (var y = 0; y < size; y++)
        {
            for (var x = 0; x < size; x++)
            {
                var direction = forward + right * ((2 * x + 1f) / size - 1f) + up * (1f - (2 * y + 1f) / size);
                SampleBilinear(panorama, direction.Normalized(), texels.AsSpan((y * size + x) * 4, 4));
            }
        }
        return new ImageData(size, size, texels);
    }

    /// <summary>Samples the panorama bilinearly in a direction.</summary>
    private static void SampleBilinear(ImageData panorama, Vector3 direction, Span<byte> texel)
    {
        var (width, height) = (panorama.Width, panorama.Height);
        var x = (0.5f + MathF.Atan2(direction.X, direction.Z) / MathF.Tau) * width - 0.5f;
        var y = (0.5f + MathF.Asin(Math.Clamp(direction.Y, -1f, 1f)) / MathF.PI) * height - 0.5f;
        var (left, below) = (MathF.Floor(x), MathF.Floor(y));
        var (weightX, weightY) = (x - left, y - below);
        // The image wraps horizontally and is clamped at the poles.
        var (first, second) = (((int)left + width) % width, ((int)left + 1) % width);
        var (low, high) = (Math.Max((int)below, 0), Math.Min((int)below + 1, height - 1));
        for (var i = 0; i < 4; i++)
        {
            var lower = float.Lerp(At(first, low, i), At(second, low, i), weightX);
            var upper = float.Lerp(At(first, high, i), At(second, high, i), weightX);
            texel[i] = (byte)MathF.Round(float.Lerp(lower, upper, weightY));
        }

        float At(int column, int row, int channel) => panorama.Rgba[(row * width + column) * 4 + channel];
    }
}
