namespace Brennik;

/// <summary>Records speech into a file.</summary>
[ScriptType]
public static class AudioRecorder
{
    private static readonly RecordListener Listener = new();

    private static JavaClass Java => field ??= JavaListeners.Bind("com.brennik.android.AudioRecorder", Listener);

    /// <param name="complete">Receives the result: success, an error code, a message.</param>
    /// <returns>Whether it records.</returns>
    [ScriptMember]
    public static bool Start(Action<bool, int, string>? complete)
    {
        Listener.CompleteDelegate = complete;
        return Java.Call<bool>("start");
    }

    /// <inheritdoc cref="Start"/>
    [ScriptMember]
    public static bool StartRecorder(Action<bool, int, string>? complete)
    {
        Listener.CompleteDelegate = complete;
        return Java.Call<bool>("startRecorder");
    }

    /// <returns>The recording's path.</returns>
    [ScriptMember] public static string Stop() => Java.Call<string>("stop");

    [ScriptMember] public static void StopRecorder() => Java.Call("stopRecorder");

    private sealed class RecordListener() : JavaProxy("com.brennik.android.AudioRecorderListener")
    {
        public Action<bool, int, string>? CompleteDelegate { get; set; }

        private void onComplete(bool status, int error, string msg) => SdkScheduler.PostTask(() => CompleteDelegate.Raise(status, error, msg));
    }
}
