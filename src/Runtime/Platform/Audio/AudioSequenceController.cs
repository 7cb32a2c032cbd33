namespace Brennik;

/// <summary>Plays clips one after the other, from the first again after the last, until it is stopped.</summary>
[ScriptType]
[method: ScriptMember]
public sealed class AudioSequenceController(AudioItem item, AudioSourcePool pool, AudioSource source, AudioSubItem[] subItems)
    : AudioController(item, pool, source)
{
    /// <summary>The index of the clip that comes next, and its variation.</summary>
    private int playIndex;
    private AudioSubItem next;

    /// <summary>Ends with its asset too, or it would look for a next clip for ever.</summary>
    [ScriptMember] public override bool IsPlaying => Source != null && Item != null && (!IsStopping || Player.IsPlaying);

    [ScriptMember] public override float LeftTime => IsStopping ? 0f : Player.LeftTime;

    internal override bool IsEndless => true;

    [ScriptMember]
    public override void Play()
    {
        playIndex = 0;
        if (Source != null)
            PlayClip(Item.Vary(subItems[0]));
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
            PlayClip(next);
    }

    private void PlayClip(AudioSubItem clip)
    {
        Player = Item.SetupAudioSource(Source!, clip);
        base.Play();
        playIndex = (playIndex + 1) % subItems.Length;
        next = Item.Vary(subItems[playIndex]);
        // Without a pause or a fade between them, the two are heard as one.
        var isJoined = clip is { volume: > 0f, fadeOutTime: <= 0f } && next is { delay: <= 0f, fadeInTime: <= 0f, startAt: <= 0f };
        if (isJoined && clip.outputAudioMixerGroup == next.outputAudioMixerGroup)
            Source!.PlayNext(next.audioClip, next.volume / clip.volume, next.pitch / clip.pitch);
    }
}
