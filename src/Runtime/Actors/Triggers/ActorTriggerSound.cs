using System.Collections;
using Brennik;

/// <summary>Plays a sound at the actor. All actors but the main role share a limit of two such sounds at a time.</summary>
[Saved]
public sealed class ActorTriggerSound : ActorTriggerBase
{
    private const int MaxOtherSounds = 2;

    private static readonly Logger Logger = LogSystem.GetLogger("ActorSoundTrigger");

    /// <summary>The limited sounds that are playing; those still loading aren't counted.</summary>
    private static int curSoundCount;

    /// <summary>What this trigger has started. Sounds that have finished are dropped when the next starts.</summary>
    private readonly List<IAudioPlayer> sounds = [];

    [Saved("audioAsset")] public AssetID AudioAsset { get; set; } = AssetID.Empty;

    private int loading;

    protected override bool IsGoingOn => loading > 0 || sounds.Exists(static sound => sound is AudioController { IsEndless: true, IsPlaying: true });

    public override void SetHidden(bool isHidden)
    {
        foreach (var sound in sounds)
            (sound as AudioController)?.Pause(isHidden);
    }

    public override void EndLoops()
    {
        foreach (var sound in sounds)
            (sound as AudioController)?.StopIfEndless();
    }

    protected override void OnEventTriggered(Transform source, Transform? target, AnimatorStateInfo state)
    {
        var actor = new PooledReference<Transform>(source);
        if (AudioAsset.IsEmpty)
            Logger.LogWarning("Missing audio trigger's prefab.");
        else if (source.GetComponent<ActorController>() is { IsMainRole: true })
            Scheduler.RunCoroutine(AudioManager.LoadAndPlay(AudioAsset, item =>
            {
                loading--;
                return Play(item, actor);
            }));
        else if (curSoundCount < MaxOtherSounds)
            ScriptablePool.Instance.Load(AudioAsset, asset => PlayLimited(asset, actor));
        else
            return;
        loading++;
    }

    private static IEnumerator CountWhilePlaying(IAudioPlayer player)
    {
        curSoundCount++;
        try
        {
            yield return player.WaitFinish();
        }
        finally
        {
            // Also runs when a restart stops the routine.
            curSoundCount--;
        }
    }

    private void PlayLimited(DataAsset? asset, PooledReference<Transform> actor)
    {
        loading--;
        if (asset == null)
        {
            Logger.LogWarning("Not correct audioAsset");
            return;
        }
        if (asset is not AudioItem definition)
            Logger.LogWarning("Cannot convert audioAsset");
        else
            Scheduler.RunCoroutine(CountWhilePlaying(Play(definition, actor)));
        ScriptablePool.Instance.Free(asset);
    }

    private IAudioPlayer Play(AudioItem definition, PooledReference<Transform> actor)
    {
        if (actor.Target is not { } source)
            return AudioDummyController.Default;
        var sound = AudioManager.Play(definition, source);
        sounds.RemoveAll(static started => !started.IsPlaying);
        sounds.Add(sound);
        if (ActorTriggers is { IsHidden: true })
            SetHidden(true);
        return sound;
    }
}
