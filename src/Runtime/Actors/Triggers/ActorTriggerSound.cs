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

    protected override void OnEventTriggered(Transform source, Transform? target, AnimatorStateInfo state)
    {
        if (AudioAsset.IsEmpty)
            Logger.LogWarning("Missing audio trigger's prefab.");
        else if (source.GetComponent<ActorController>() is { IsMainRole: true })
            Scheduler.RunCoroutine(AudioManager.LoadAndPlay(AudioAsset, item => Play(item, source, state.StartsOver)));
        else if (curSoundCount < MaxOtherSounds)
            ScriptablePool.Instance.Load(AudioAsset, asset => PlayLimited(asset, source, state.StartsOver));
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

    private void PlayLimited(DataAsset? asset, Transform source, bool startsOver)
    {
        if (asset == null)
        {
            Logger.LogWarning("Not correct audioAsset");
            return;
        }
        if (asset is not AudioItem definition)
            Logger.LogWarning("Cannot convert audioAsset");
        else if (source != null)
            Scheduler.RunCoroutine(CountWhilePlaying(Play(definition, source, startsOver)));
        ScriptablePool.Instance.Free(asset);
    }

    private IAudioPlayer Play(AudioItem definition, Transform source, bool startsOver)
    {
        sounds.RemoveAll(static started => !started.IsPlaying);
        // An animator that starts over comes past the beginning of a hum again that has never ended.
        if (startsOver && sounds.Exists(static started => started is AudioController { IsEndless: true, IsStopping: false }))
            return AudioDummyController.Default;
        var sound = AudioManager.Play(definition, source);
        sounds.Add(sound);
        return sound;
    }
}
