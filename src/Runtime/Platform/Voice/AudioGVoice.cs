using System.Diagnostics.CodeAnalysis;

namespace Brennik;

/// <summary>
/// The voice service: recordings that friends can hear and that can be turned into text. Each answer is success or failure and
/// two strings; after a failure these are the service's code and message.
/// </summary>
[ScriptType]
public static class AudioGVoice
{
    private static readonly PerGame<VoiceRequests> requests = new(static () => new VoiceRequests());
    private static readonly VoiceListener Listener = new();

    private static VoiceRequests Requests => requests.Value;

    private static JavaClass Java => field ??= JavaListeners.Bind("com.brennik.android.AudioGvoice", Listener);

    /// <param name="appID">The game's id at the service.</param>
    /// <param name="appKey">The game's key at the service.</param>
    /// <param name="openID">The player's account.</param>
    /// <param name="ServerInfo">The service's address.</param>
    /// <param name="Language">The service's number for the spoken language.</param>
    /// <param name="complete">Gets the account and a message.</param>
    [ScriptMember]
    public static void InitFeesVoice(string appID, string appKey, string openID, string ServerInfo, int Language, Action<bool, string, string>? complete)
    {
        Requests.Add(new VoiceRequest(VoiceTask.Initialize, openID, complete));
        Java.Call("initGvoice", appID, appKey, openID, ServerInfo, Language);
    }

    /// <param name="fileID">A recording.</param>
    /// <param name="complete">Gets the recording's id and what was said.</param>
    [ScriptMember]
    public static void SpeechToText([AllowNull] string fileID, Action<bool, string, string>? complete)
    {
        Requests.Add(new VoiceRequest(VoiceTask.Transcribe, fileID, complete));
        Java.Call("voiceToText", fileID);
    }

    [ScriptMember] public static void StartRecorder() => Java.Call("startRecorder");

    [ScriptMember] public static bool StartRecorder2() => Java.Call<bool>("startRecorder2");

    /// <param name="complete">Gets the recording's id and a text of the service.</param>
    [ScriptMember]
    public static void StopRecorder(Action<bool, string, string>? complete)
    {
        Requests.Add(new VoiceRequest(VoiceTask.Record, null, complete));
        Java.Call("stopRecorder");
    }

    /// <param name="fileID">A recording.</param>
    /// <param name="complete">Called at its end.</param>
    [ScriptMember]
    public static void StartPlay(string fileID, Action<bool, string, string>? complete)
    {
        Requests.Add(new VoiceRequest(VoiceTask.Play, fileID, complete));
        Java.Call("startPlay", fileID);
    }

    [ScriptMember] public static void StopPlay() => Java.Call("stopPlay");

    private sealed class VoiceListener() : JavaProxy("com.brennik.android.AudioGvoiceListener")
    {
        private void onInitCallback(bool success, string msg) => SdkScheduler.PostTask(() =>
        {
            var request = Requests.Answer(VoiceTask.Initialize);
            request?.Complete.Raise(success, request.Subject!, msg);
        });

        private void onRecorderCallback(string fileID, string str) =>
            SdkScheduler.PostTask(() => Requests.Answer(VoiceTask.Record)?.Complete.Raise(true, fileID, str));

        private void onSpeechToTextCallback(string fileID, string text) =>
            SdkScheduler.PostTask(() => Requests.Answer(VoiceTask.Transcribe, fileID)?.Complete.Raise(true, fileID, text));

        /// <summary>Says that no error is to be expected of the play. The others can't be told from it otherwise.</summary>
        private void onPlayerStartCallback() => SdkScheduler.PostTask(static () => Requests.BeginPlay());

        private void onPlayerCallback() =>
            SdkScheduler.PostTask(static () => Requests.Answer(VoiceTask.Play)?.Complete.Raise(true, "0", "0"));

        private void onErrorCallback(string ret, string msg) => SdkScheduler.PostTask(() =>
        {
            if (Requests.Fail() is { } request)
                request.Complete.Raise(false, ret, msg);
            else
                Log.Warning($"The voice service reports an error that nobody waits for: {ret} {msg}");
        });
    }
}
