namespace Brennik;

/// <summary>Plays one clip, once or looping.</summary>
[ScriptType]
public sealed class AudioSingleController : AudioController
{
    private readonly AudioItemPlayer player;

    [ScriptMember]
    public AudioSingleController(AudioSourcePool pool, AudioItem item, AudioSubItem subItem, bool loop)
        : base(item, pool, pool.Allocate(item.Name))
    {
        item.SetupAudioSource(Source, subItem);
        Source.Loop = loop;
        player = item.CreatePlayer(Source, subItem);
    }

    [ScriptMember] public override bool IsPlaying => player.IsPlaying;

    [ScriptMember] public override float LeftTime => player.LeftTime;

    protected override bool IsRepeating => Source != null && Source.Loop;

    [ScriptMember] public override void Play() => player.Play();

    [ScriptMember]
    public override void Update()
    {
        FollowTransform();
        player.Update();
    }

    [ScriptMember] public override void Stop() => player.Stop();
}
