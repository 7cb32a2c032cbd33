using System.Diagnostics.CodeAnalysis;

namespace Brennik;

/// <summary>The device's photo library.</summary>
[ScriptType]
public static class ImageTool
{
    private static JavaClass Java => field ??= new JavaClass("com.brennik.android.ImageTool");

    /// <summary>Whether the user lets the game use the library.</summary>
    [ScriptMember] public static bool IsPhotoPurview() => Java.Call<bool>("isPhotoPurview");

    [ScriptMember] public static void RequestPhotoPurview(Action<bool, string>? callBack) => Java.Call("requestPhotoPurview", new PhotoListener(callBack));

    [ScriptMember] public static void AddToPhoto([AllowNull] string filePath, Action<bool, string>? callBack) => Java.Call("addToPhoto", filePath, new PhotoListener(callBack));

    /// <summary>Each request has its own, so that no answer reaches another one.</summary>
    private sealed class PhotoListener(Action<bool, string>? callBack) : JavaProxy("com.brennik.android.CallBack")
    {
        private Action<bool, string>? callBack = callBack;

        private void onCallback(bool status, string json) => SdkScheduler.PostTask(() =>
        {
            var once = callBack;
            callBack = null;
            once.Raise(status, json);
        });
    }
}
