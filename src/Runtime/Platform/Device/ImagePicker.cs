namespace Brennik;

/// <summary>Lets the user take or choose a picture.</summary>
[ScriptType]
public static class ImagePicker
{
    private static JavaClass Java => field ??= new JavaClass("com.brennik.android.ImagePicker");

    /// <param name="pickSize">The greatest width of the picture, in pixels.</param>
    /// <param name="scaleSize">The greatest width of a smaller copy, in pixels.</param>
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
        private void onPick(string? picked, string? scaled) => SdkScheduler.PostTask(() => complete?.Invoke(picked, scaled));

        private void onPick(JavaObject? picked, JavaObject? scaled) =>
            SdkScheduler.PostTask(() => complete?.Invoke(picked?.ToString(), scaled?.ToString()));
    }
}
