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
            if (!isPhotoPurview())
                throw new UnauthorizedAccessException("The user doesn't let the game use the photo library.");
            var folder = Directory.CreateDirectory(DeviceSettings.FullPath(DeviceSettings.Current.PhotoFolder)).FullName;
            var copy = Path.Combine(folder, Path.GetFileName(filePath));
            File.Copy(filePath, copy, overwrite: true);
            Answer(callBack, true, copy);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Answer(callBack, false, e.Message);
        }
    }

    private static void Answer(JavaProxy callBack, bool status, string message) =>
        callBack.Raise("onCallback", status, new JsonObject { ["message"] = message }.ToJsonString());
}
