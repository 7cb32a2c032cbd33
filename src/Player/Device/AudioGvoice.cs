/*
 * Answers the game's voice calls with the shared Microphone and Recordings, and reports each
 * outcome to a single listener by the callback's name. A finished recording is announced with its
 * file name as id and its full path; startPlay turns such an id back into a path in
 * Microphone.Folder. Callbacks are dropped while no listener is set, so setListener has to come
 * first.
 */
namespace Player.Device;

/// <summary>A voice service without a server: recordings are files of this machine, and their ids are the files' names.</summary>
[JavaName("com.brennik.android.AudioGvoice")]
internal static class AudioGvoice
{
    private static JavaProxy? listener;

    public static void setListener([JavaName("com.brennik.android.AudioGvoiceListener")] JavaProxy listener) => AudioGvoice.listener = listener;

    public static void initGvoice(string appID, string appKey, string openID, string ServerInfo, int language) =>
        listener?.Raise("onInitCallback", true, "Recordings stay on this machine.");

    public static void voiceToText(string fileID) => Fail("no-speech-service", "No speech recognition is configured.");

    public static void startRecorder() => startRecorder2();

    public static bool startRecorder2() => Microphone.Start();

    public static void stopRecorder()
    {
        if (Microphone.Stop() is { } path)
            listener?.Raise("onRecorderCallback", Path.GetFileName(path), path);
        else
            Fail("not-recording", "Nothing was being recorded.");
    }

    public static void startPlay(string? fileID)
    {
        // A null id is tried as an empty name. An id without a file ends in onErrorCallback, with
        // no onPlayerStartCallback before it.
        if (!SafePath.TryJoin(Microphone.Folder, fileID ?? "", out var path) || !File.Exists(path))
        {
            End(false);
            return;
        }
        listener?.Raise("onPlayerStartCallback");
        // The start has been raised by now, so it precedes whatever End reports.
        Recordings.Play(path, End);
    }

    public static void stopPlay() => Recordings.Stop();

    private static void End(bool wasPlayed)
    {
        if (wasPlayed)
            listener?.Raise("onPlayerCallback");
        else
            Fail("no-recording", "There is no such recording.");
    }

    private static void Fail(string code, string message) => listener?.Raise("onErrorCallback", code, message);
}
