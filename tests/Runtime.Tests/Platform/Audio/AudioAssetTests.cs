namespace Runtime.Tests.Platform.Audio;

public sealed class AudioAssetTests : AssetTest
{
    protected override void MakePackagedFiles()
    {
        WriteGame("pack.json", """{ "bundles": { "sounds": "sounds" } }""");
        WriteGame("sounds/drum.ogg", File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "beep.ogg")));
        WriteGame("sounds/music.asset", """{ "class": "AudioMixerGroup", "volume": 0.5 }""");
        WriteGame("sounds/feast.asset", """{ "class": "Brennik.AudioGroup", "maxCount": 3, "eliminationMode": "StopByLeftTime" }""");
        WriteGame("sounds/drum.asset", """
            {
              "class": "Brennik.AudioItem",
              "playMode": "SequenceLoop", "volume": 0.8, "spatialBlend": 1, "audioGroup": "feast.asset", "outputAudioMixerGroup": "music.asset",
              "subItems": [{ "audioClip": "drum.ogg", "volume": 0.5 }],
            }
            """);
        WriteGame("sounds/watch.asset", """
            { "class": "Brennik.AudioItem", "playMode": "SequenceLoop", "subItems": [{ "audioClip": "drum.ogg" }, { "audioClip": "drum.ogg" }] }
            """);
        Pack();
    }

    [Fact]
    public void A_sound_plays_by_its_name_and_keeps_its_clips_until_it_ends()
    {
        var actor = new GameObject("actor").Transform;
        AudioManager.PlayAndForget("sounds", "drum.asset", actor);
        AudioSource? source = null;
        RunUntil(() => (source = AudioManager.Instance.GetComponentInChildren<AudioSource>()) != null);
        Assert.Equal(("drum", 0.4f, 1f, 1f, true), (source!.Clip!.Name, source.Volume, source.Pitch, source.SpatialBlend, source.Loop));
        Assert.Equal(("music", 0.5f), (source.MixerGroup!.Name, source.MixerGroup.Volume));
        ScriptablePool.Instance.DefaultReleaseAfterFree = 0.1f;
        for (var i = 0; i < 200; i++)
            Frame.Run();
        Assert.True(source.IsPlaying);
        AudioManager.StopAll();
        RunUntil(() => AssetManager.Manifest != null && source.Clip == null);
        Assert.False(source.IsPlaying);
        RunUntil(() => OpenBundles().Length == 0);
    }

    [Fact]
    public void A_restart_ends_looping_sounds_with_their_assets()
    {
        AudioManager.PlayAndForget("sounds", "watch.asset");
        AudioSource? source = null;
        RunUntil(() => (source = AudioManager.Instance.GetComponentInChildren<AudioSource>()) != null);
        GameSession.End();
        RunUntil(() => source!.GameObject.Name == "Free Audio Source");
    }

    [Fact]
    public void A_restart_silently_drops_a_sound_that_is_still_loading()
    {
        AudioManager.PlayAndForget("sounds", "drum.asset");
        GameReset.Run(null);
        for (var i = 0; i < 5; i++)
            Frame.Run();
        Assert.Empty(TakeErrors());
    }

    [Fact]
    public void A_missing_sound_is_logged()
    {
        AudioManager.PlayAndForget("sounds", "nothing");
        AudioManager.PlayAndForget("sounds", "feast.asset");
        var errors = new List<string>();
        RunUntil(() =>
        {
            errors.AddRange(TakeErrors().Where(static line => line.StartsWith("PlayAndForget sounds: ", StringComparison.Ordinal)));
            return errors.Count == 2;
        });
    }
}
