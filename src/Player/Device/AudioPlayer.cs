/*
 * Plays a recording, given as a path or a file URI, through the shared Recordings and tells the
 * listener when that is over.
 */
namespace Player.Device;

[JavaName("com.brennik.android.AudioPlayer")]
internal static class AudioPlayer
{
    private static JavaProxy? listener;

    public static void setListener([JavaName("com.brennik.android.AudioPlayerListener")] JavaProxy listener) => AudioPlayer.listener = listener;

    public static void play(string uri)
    {
        var path = Uri.TryCreate(uri, UriKind.Absolute, out var address) && address.IsFile ? address.LocalPath : uri;
        if (!File.Exists(path))
            Log.Warning($"[Device]There is no recording {path}");
        // The flag for the outcome is discarded, so onComplete doesn't say whether anything was
        // played.
        Recordings.Play(path, static _ => listener?.Raise("onComplete"));
    }

    public static void stop() => Recordings.Stop();
}
