namespace Engine;

/// <summary>Screenshots. Take them at the end of a frame, when everything has been drawn.</summary>
public static class ScreenCapture
{
    /// <summary>The screen as the player sees it.</summary>
    public static ImageData Capture()
    {
        var image = Display.Screen.Read();
        // A window ignores the frame's alpha, which is 0 where a camera without a sky has drawn nothing.
        for (var alpha = 3; alpha < image.Rgba.Length; alpha += 4)
            image.Rgba[alpha] = byte.MaxValue;
        return image;
    }

    /// <summary>The screen as a texture, upscaled by an integer factor.</summary>
    public static Texture2D CaptureTexture(int size = 1) => new(Upscale(Capture(), size), mipMaps: false, keepReadable: true) { Name = "Screenshot" };

    /// <summary>Writes the screen as a PNG file on a worker thread; the file appears when it is complete.</summary>
    /// <returns>Whether that worked.</returns>
    public static Task<bool> CaptureFile(string path, int size = 1)
    {
        var image = Capture();
        return Task.Run(() =>
        {
            try
            {
                AtomicFile.Write(path, ImageFile.EncodePng(Upscale(image, size)));
                return true;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
            {
                Log.Error($"The screenshot {path} could not be written: {e.Message}");
                return false;
            }
        });
    }

    private static ImageData Upscale(ImageData image, int size)
    {
        if (size <= 1)
            return image;
        var (width, height) = (image.Width * size, image.Height * size);
        var rgba = new byte[(long)width * height * 4];
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
                image.Rgba.AsSpan((y / size * image.Width + x / size) * 4, 4).CopyTo(rgba.AsSpan((y * width + x) * 4));
        }
        return new ImageData(width, height, rgba);
    }
}
