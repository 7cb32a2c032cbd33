namespace Brennik;

/// <summary>Plays clips one after the other, from the first again after the last, until it is stopped.</summary>
[ScriptType]
[method: ScriptMember]
public sealed class AudioSequenceController(AudioItem item, AudioSourcePool pool, AudioSource source, AudioSubItem[] subItems)
    : AudioController(item, pool, source)
{
    private int playIndex;

    /// <summary>Ends with its asset too, or it would look for a next clip for ever.</summary>
    [ScriptMember] public override bool IsPlaying => Source != null && Item != null && (!IsStopping || Player.IsPlaying);

    [ScriptMember] public override float LeftTime => IsStopping ? 0f : Player.LeftTime;

    protected override bool IsEndless => true;

    [ScriptMember]
    public override void Play()
    {
        playIndex = 0;
        PlayClip();
    }

    [ScriptMember]
    public override void Update()
    {
        if (!IsPlaying)
            return;
        FollowTransform();
        Player.Update();
        Player.FadeOutAtEnd();
        if (!IsStopping && !Player.IsPlaying)
        {
            playIndex = (playIndex + 1) % subItems.Length;
            PlayClip();
        }
    }

    private void PlayClip()
    {
        if (Source == null)
            return;
        Item.SetupAudioSource(Source, subItems[playIndex]);
        Player = Item.CreatePlayer(Source, subItems[playIndex]);
        base.Play();
    }
}
