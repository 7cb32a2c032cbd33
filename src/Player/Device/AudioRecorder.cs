/*
 * Records through the shared Microphone, where stop reports the result twice: as its return value
 * and as onComplete with a success flag, a code and either the path or a message.
 */
namespace Player.Device;

[JavaName("com.brennik.android.AudioRecorder")]
internal static class AudioRecorder
{
    private const int NotRecording = 1;

    private static JavaProxy? listener;

    public static void setListener([JavaName("com.brennik.android.AudioRecorderListener")] JavaProxy listener) => AudioRecorder.listener = listener;

    public static bool start() => Microphone.Start();

    public static bool startRecorder() => Microphone.Start();

    public static string stop()
    {
        var path = Microphone.Stop();
        if (path is null)
            listener?.Raise("onComplete", false, NotRecording, "Nothing was being recorded.");
        else
            listener?.Raise("onComplete", true, 0, path);
        // Without a recording the caller gets an empty string, and the listener the code 1.
        return path ?? "";
    }

    public static void stopRecorder() => stop();
}
