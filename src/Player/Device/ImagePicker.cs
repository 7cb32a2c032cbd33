using SkiaSharp;

namespace Player.Device;

/// <summary>A camera and a photo library whose images are files in two folders. Each pick takes the next one.</summary>
[JavaName("com.brennik.android.ImagePicker")]
internal static class ImagePicker
{
    private const string Listener = "com.brennik.android.ImagePickListener";
    private const int Quality = 90;

    private static int picks;

    public static void pickFromCamera(int pickSize, int scaleSize, [JavaName(Listener)] JavaProxy listener) =>
        Pick(DeviceSettings.Current.CameraFolder, pickSize, scaleSize, listener);

    public static void pickFromPhoto(int pickSize, int scaleSize, [JavaName(Listener)] JavaProxy listener) =>
        Pick(DeviceSettings.Current.PhotoFolder, pickSize, scaleSize, listener);

    private static void Pick(string source, int pickSize, int scaleSize, JavaProxy listener)
    {
        var pick = picks++;
        // Decoding takes longer than a frame may.
        Task.Run(() =>
        {
            string? picked = null, scaled = null;
            try
            {
                using var image = Open(source, pick);
                picked = Save(image, pickSize, $"pick{pick}.jpg");
                scaled = Save(image, scaleSize, $"pick{pick}-small.jpg");
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
            {
                Log.Warning($"[Device]No image was picked: {e.Message}");
            }
            if (DeviceSettings.Current.PicksAreObjects && scaled is not null)
                listener.Raise("onPick", new FileInfo(picked!), new FileInfo(scaled));
            else
                listener.Raise("onPick", picked, scaled);
        });
    }

    private static SKBitmap Open(string source, int pick)
    {
        var folder = Directory.CreateDirectory(DeviceSettings.FullPath(source)).FullName;
        var images = Directory.GetFiles(folder).Order(StringComparer.Ordinal).ToArray();
        if (images.Length == 0)
            throw new InvalidDataException($"{folder} is empty");
        var path = images[pick % images.Length];
        return SKBitmap.Decode(path) ?? throw new InvalidDataException($"{path} is not an image");
    }

    /// <summary>Writes a copy that is at most this wide.</summary>
    private static string Save(SKBitmap image, int width, string name)
    {
        width = Math.Clamp(width, 1, image.Width);
        var height = Math.Max(image.Height * width / image.Width, 1);
        using var copy = image.Resize(new SKImageInfo(width, height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        var path = Path.Combine(Directory.CreateDirectory(DeviceSettings.FullPath("picked")).FullName, name);
        using var file = File.Create(path);
        copy.Encode(file, SKEncodedImageFormat.Jpeg, Quality);
        return path;
    }
}
