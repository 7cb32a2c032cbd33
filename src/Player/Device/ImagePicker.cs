namespace Player.Device;

/// <summary>
/// A camera and a photo library whose images are files in two folders. The player chooses one; a run without a window takes the next
/// one each time.
/// </summary>
[JavaName("com.brennik.android.ImagePicker")]
internal static class ImagePicker
{
    private const string Listener = "com.brennik.android.ImagePickListener";

    private static int picks;

    public static void pickFromCamera(int pickSize, int scaleSize, [JavaName(Listener)] JavaProxy listener) =>
        Pick(DeviceSettings.Current.CameraFolder, path => Answer(path, pickSize, scaleSize, listener));

    public static void pickFromPhoto(int pickSize, int scaleSize, [JavaName(Listener)] JavaProxy listener) =>
        Pick(DeviceSettings.Current.PhotoFolder, path => Answer(path, pickSize, scaleSize, listener));

    /// <summary>Lets the player choose one of the photos.</summary>
    /// <param name="folder">Where they are.</param>
    /// <param name="photos">Their paths.</param>
    /// <param name="complete">Gets the chosen one, or null.</param>
    internal static void Choose(string folder, string[] photos, Action<string?> complete)
    {
        if (photos.Length == 0)
        {
            void OpenFolder()
            {
                Desktop.Open(folder);
                complete(null);
            }
            DeviceScreen.Show(new DeviceDialog("No pictures yet", $"Put some into this folder, then try again:\n{folder}")
            {
                Yes = ("Open folder", OpenFolder),
                No = ("Cancel", () => complete(null)),
            });
            return;
        }
        var grid = new PhotoGrid(photos);
        DeviceScreen.Show(new DeviceDialog("Choose a picture", folder)
        {
            Photos = grid,
            Yes = ("Use it", () => complete(grid.Selected)),
            No = ("Cancel", () => complete(null)),
        });
    }

    private static void Pick(string source, Action<string?> complete)
    {
        try
        {
            var folder = Directory.CreateDirectory(DeviceSettings.FullPath(source)).FullName;
            var photos = Photo.List(folder);
            if (!Display.IsOffscreen)
                Choose(folder, photos, complete);
            else
                complete(photos.Length > 0 ? photos[picks++ % photos.Length] : null);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[Device]The pictures in {source} can't be listed: {e.Message}");
            complete(null);
        }
    }

    // Decoding takes longer than a frame may.
    private static void Answer(string? path, int pickSize, int scaleSize, JavaProxy listener) => Task.Run(() =>
    {
        string? picked = null, scaled = null;
        try
        {
            if (path is not null)
                (picked, scaled) = Copy(path, pickSize, scaleSize);
        }
        catch (Exception e)
        {
            // Whatever the decoder throws, the game waits for an answer.
            Log.Warning($"[Device]No image was picked: {e.Message}");
        }
        if (DeviceSettings.Current.PicksAreObjects && scaled is not null)
            listener.Raise("onPick", new FileInfo(picked!), new FileInfo(scaled));
        else
            listener.Raise("onPick", picked, scaled);
    });

    /// <summary>The game may keep the paths, so no later pick uses them again.</summary>
    private static (string Picked, string Scaled) Copy(string path, int pickSize, int scaleSize)
    {
        using var photo = Photo.Open(path);
        var folder = Directory.CreateDirectory(DeviceSettings.FullPath("picked")).FullName;
        var name = Path.Combine(folder, Guid.NewGuid().ToString("N"));
        Photo.Save(photo, pickSize, name + ".jpg");
        Photo.Save(photo, scaleSize, name + "-small.jpg");
        return (name + ".jpg", name + "-small.jpg");
    }
}
