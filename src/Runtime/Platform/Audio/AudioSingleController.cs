/*
 * The constructor takes a source from the pool and sets the clip up on it; each Update then makes
 * the source follow its object and advances the player.
 */
namespace Brennik;

/// <summary>Plays one clip, once or looping.</summary>
[ScriptType]
public sealed class AudioSingleController : AudioController
{
    [ScriptMember]
    public AudioSingleController(AudioSourcePool pool, AudioItem item, AudioSubItem subItem, bool loop)
        : base(item, pool, pool.Allocate(item.Name))
    {
        Player = item.SetupAudioSource(Source!, item.Vary(subItem));
        // Comes after Allocate, which resets Loop to false; one argument keeps the source and
        // IsEndless in agreement.
        Source!.Loop = IsEndless = loop;
    }

    [ScriptMember] public override bool IsPlaying => Player.IsPlaying;

    [ScriptMember] public override float LeftTime => Player.LeftTime;

    internal override bool IsEndless { get; }

    [ScriptMember]
    public override void Update()
    {
        FollowTransform();
        Player.Update();
    }
}
