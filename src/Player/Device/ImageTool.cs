/*
 * Gives the game access to the photo library, which is a folder on disk, as far as the
 * AllowsPhotos setting permits. Results go back through Answer, which raises "onCallback" with a
 * status and a JSON text; addToPhoto puts the copy's path or the error's message into it.
 */
using System.Text.Json.Nodes;

namespace Player.Device;

[JavaName("com.brennik.android.ImageTool")]
internal static class ImageTool
{
    private const string Listener = "com.brennik.android.CallBack";

    public static bool isPhotoPurview() => DeviceSettings.Current.AllowsPhotos;

    public static void requestPhotoPurview([JavaName(Listener)] JavaProxy callBack) => Answer(callBack, isPhotoPurview(), "");

    public static void addToPhoto(string filePath, [JavaName(Listener)] JavaProxy callBack)
    {
        try
        {
            // Thrown inside the try, so a refusal reaches the game in the same way as a failed
            // copy.
            if (!isPhotoPurview())
                throw new UnauthorizedAccessException("The user doesn't let the game use the photo library.");
            var folder = Directory.CreateDirectory(DeviceSettings.FullPath(DeviceSettings.Current.PhotoFolder)).FullName;
            Answer(callBack, true, CopyInto(folder, filePath));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Answer(callBack, false, e.Message);
        }
    }

    /// <summary>Copies a file under its name, or with a number behind it where that name is taken.</summary>
    private static string CopyInto(string folder, string filePath)
    {
        var (name, extension) = (Path.GetFileNameWithoutExtension(filePath), Path.GetExtension(filePath));
        var copy = Path.Combine(folder, name + extension);
        // Path.Exists also finds folders. If "a.png" and "a (2).png" are taken, the copy becomes
        // "a (3).png".
        for (var number = 2; Path.Exists(copy); number++)
            copy = Path.Combine(folder, $"{name} ({number}){extension}");
        File.Copy(filePath, copy);
        return copy;
    }

    /// <summary>
    /// Building the text from a JsonObject escapes quotes and backslashes in paths and messages.
    /// </summary>
    private static void Answer(JavaProxy callBack, bool status, string message) =>
        callBack.Raise("onCallback", status, new JsonObject { ["message"] = message }.ToJsonString());
}
