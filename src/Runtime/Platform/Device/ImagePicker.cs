namespace Brennik;

/// <summary>Lets the user take or choose a photo.</summary>
[ScriptType]
public static class ImagePicker
{
    private static JavaClass Java => field ??= new JavaClass("com.brennik.android.ImagePicker");

    /// <param name="pickSize">The maximum width of the image, in pixels.</param>
    /// <param name="scaleSize">The maximum width of its thumbnail, in pixels.</param>
    /// <param name="complete">Gets the paths of both.</param>
    [ScriptMember]
    public static void PickFromCamera(int pickSize, int scaleSize, Action<string?, string?>? complete) =>
        Java.Call("pickFromCamera", pickSize, scaleSize, new PickListener(complete));

    /// <inheritdoc cref="PickFromCamera"/>
    [ScriptMember]
    public static void PickFromPhoto(int pickSize, int scaleSize, Action<string?, string?>? complete) =>
        Java.Call("pickFromPhoto", pickSize, scaleSize, new PickListener(complete));

    private sealed class PickListener(Action<string?, string?>? complete) : JavaProxy("com.brennik.android.ImagePickListener")
    {
        private void onPick(string? picked, string? scaled) => SdkScheduler.PostTask(() => complete.Raise(picked, scaled));

        private void onPick(JavaObject? picked, JavaObject? scaled) =>
            SdkScheduler.PostTask(() => complete.Raise(picked?.ToString(), scaled?.ToString()));
    }
}
