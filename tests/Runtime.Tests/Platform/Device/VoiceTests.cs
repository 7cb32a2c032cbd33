using SDL;
using AudioPlayer = Brennik.AudioPlayer;
using AudioRecorder = Brennik.AudioRecorder;

namespace Runtime.Tests.Platform.Device;

public sealed class VoiceTests : DeviceTest
{
    private readonly List<string> heard = [];

    public VoiceTests() => SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "dummy"u8);

    private Action<bool, string, string> Note(string who) => (ok, first, second) => heard.Add($"{who} {ok} {first}");

    [Fact]
    public void A_recording_can_be_played_and_errors_reach_who_asked()
    {
        AudioGVoice.InitFeesVoice("app", "key", "player 7", "server", 1, Note("init"));
        Settle();
        Assert.Equal(["init True player 7"], heard);
        heard.Clear();

        var id = "";
        Assert.True(AudioGVoice.StartRecorder2());
        Thread.Sleep(30);
        AudioGVoice.StopRecorder((ok, file, _) => id = file);
        Settle();
        Assert.EndsWith(".wav", id);

        AudioGVoice.StartPlay(id, Note("play"));
        AudioGVoice.SpeechToText(id, Note("text"));
        AudioGVoice.StopRecorder(Note("record"));
        Settle();
        RunUntil(() => heard.Count == 3);
        Assert.Equal(["text False no-speech-service", "record False not-recording", "play True 0"], heard);

        heard.Clear();
        AudioGVoice.StartPlay(id, Note("cut off"));
        AudioGVoice.StartPlay(id, Note("play"));
        Settle();
        RunUntil(() => heard.Count > 0);
        Assert.Equal(["play True 0"], heard);

        heard.Clear();
        AudioGVoice.StartPlay("../platform-agent.json", Note("outside"));
        AudioGVoice.SpeechToText("gone", Note("text"));
        Settle();
        AudioGVoice.StartPlay(null!, Note("nothing"));
        Settle();
        Assert.Equal(["outside False no-recording", "text False no-speech-service", "nothing False no-recording"], heard);
    }

    [Fact]
    public void An_answer_reaches_nobody_of_an_earlier_game()
    {
        AudioGVoice.SpeechToText("gone", Note("text"));
        ResetGame();
        Settle();
        Assert.Empty(heard);
    }

    [Fact]
    public void The_plain_recorder_and_player_report_their_ends()
    {
        Assert.True(AudioRecorder.Start((ok, error, path) => heard.Add($"{ok} {error}")));
        Assert.False(AudioRecorder.Start((ok, error, path) => heard.Add($"{ok} {error}")));
        var path = AudioRecorder.Stop();
        Settle();
        AudioPlayer.Play(path, () => heard.Add("end"));
        RunUntil(() => heard.Count == 2);
        AudioRecorder.StopRecorder();
        Settle();
        Assert.Equal(["True 0", "end", "False 1"], heard);

        heard.Clear();
        AudioPlayer.Play(path, () => heard.Add("cut off"));
        AudioGVoice.StartPlay(Path.GetFileName(path), Note("voice"));
        RunUntil(() => heard.Count == 2);
        Assert.Equal(["cut off", "voice True 0"], heard);
    }
}
