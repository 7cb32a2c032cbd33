using System.Diagnostics.CodeAnalysis;

namespace Brennik;

/// <summary>Plays recorded speech.</summary>
[ScriptType]
public static class AudioPlayer
{
    private static readonly PlayListener Listener = new();

    private static JavaClass Java => field ??= JavaListeners.Bind("com.brennik.android.AudioPlayer", Listener);

    /// <param name="uri">The recording.</param>
    /// <param name="complete">Called at its end, unless another one was played meanwhile.</param>
    [ScriptMember]
    public static void Play([AllowNull] string uri, Action? complete)
    {
        Listener.CompleteDelegate = complete;
        Java.Call("play", uri);
    }

    [ScriptMember] public static void Stop() => Java.Call("stop");

    private sealed class PlayListener() : JavaProxy("com.brennik.android.AudioPlayerListener")
    {
        public Action? CompleteDelegate { get; set; }

        private void onComplete() => SdkScheduler.PostTask(() => CompleteDelegate.Raise());
    }
}
