namespace Runtime.Tests.Actors;

public sealed class SoundTriggerTests : PresentationTest
{
    protected override Dictionary<string, string> Files => new()
    {
        ["hum.asset"] = """{ "class": "Brennik.AudioItem", "playMode": "SequenceLoop", "subItems": [{ "audioClip": "hum.ogg" }] }""",
        ["actor.prefab"] = """
            {
              "ActorController": {},
              "ActorTriggers": { "sounds": [{ "eventName": "hum", "audioAsset": { "bundleName": "props", "assetName": "hum.asset" } }] },
            }
            """,
    };

    private static int Playing => AudioManager.Instance.GetComponentsInChildren<AudioSource>().Count(source => source.IsPlaying);

    protected override void MakePackagedFiles()
    {
        WriteGame("props/hum.ogg", File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "beep.ogg")));
        base.MakePackagedFiles();
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(false, true)]
    public void A_repeating_sound_ends_with_its_actor(bool isMainRole, bool isPooled)
    {
        for (var life = 0; life < 3; life++)
        {
            var actor = Spawn("actor").GetComponent<ActorController>()!;
            actor.IsMainRole = isMainRole;
            actor.GetComponent<AnimatorEventDispatcher>()!.DispatchEvent("hum", "", default);
            RunUntil(() => Playing > 0);
            if (isPooled)
                Reuse(actor.GameObject, "actor");
            else
                EngineObject.Destroy(actor.GameObject);
            RunFrames(3);
            Assert.Equal(0, Playing);
        }
    }

    [Fact]
    public void Only_the_main_role_may_exceed_two_sounds()
    {
        var actor = Spawn("actor").GetComponent<ActorController>()!;
        void Hum(bool isMainRole, int expected)
        {
            actor.IsMainRole = isMainRole;
            actor.GetComponent<AnimatorEventDispatcher>()!.DispatchEvent("hum", "", default);
            RunUntil(() => Playing >= expected);
            RunFrames(10);
            Assert.Equal(expected, Playing);
        }

        Hum(isMainRole: false, 1);
        Hum(isMainRole: false, 2);
        Hum(isMainRole: false, 2);
        Hum(isMainRole: true, 3);
        AudioManager.StopAll();
        RunFrames(10);
        Hum(isMainRole: false, 1);
        AudioManager.StopAll();
    }
}
