namespace Brennik;

/// <summary>Plays clips one after the other, from the first again after the last, until it is stopped.</summary>
[ScriptType]
public sealed class AudioSequenceController : AudioController
{
    private readonly AudioSubItem[] subItems;
    private AudioItemPlayer player;
    private int playIndex;
    private bool stopped;

    [ScriptMember]
    public AudioSequenceController(AudioItem item, AudioSourcePool pool, AudioSource source, AudioSubItem[] subItems)
        : base(item, pool, source)
    {
        this.subItems = subItems;
        player = new AudioItemPlayer(source, 0f, 0f, 0f);
    }

    /// <summary>Ends with its asset too, or it would look for a next clip for ever.</summary>
    [ScriptMember] public override bool IsPlaying => Source != null && Item != null && (!stopped || player.IsPlaying);

    [ScriptMember] public override float LeftTime => stopped ? 0f : player.LeftTime;

    protected override bool IsRepeating => true;

    [ScriptMember]
    public override void Play()
    {
        stopped = false;
        playIndex = 0;
        PlayClip();
    }

    [ScriptMember]
    public override void Update()
    {
        if (!IsPlaying)
            return;
        FollowTransform();
        player.Update();
        // The fade-out belongs to the clip and ends with it.
        if (player.LeftTime <= player.FadeoutTime)
            player.Stop();
        if (!stopped && !player.IsPlaying)
        {
            playIndex = (playIndex + 1) % subItems.Length;
            PlayClip();
        }
    }

    [ScriptMember]
    public override void Stop()
    {
        stopped = true;
        player.Stop();
    }

    private void PlayClip()
    {
        Item.SetupAudioSource(Source, subItems[playIndex]);
        player = Item.CreatePlayer(Source, subItems[playIndex]);
        player.Play();
    }
}
