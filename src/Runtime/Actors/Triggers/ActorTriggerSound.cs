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

    [Saved("audioAsset")] public AssetID AudioAsset { get; set; } = AssetID.Empty;

    protected override void OnEventTriggered(Transform source, Transform? target, AnimatorStateInfo state)
    {
        if (AudioAsset.IsEmpty)
            Logger.LogWarning("Missing audio trigger's prefab.");
        else if (source.GetComponent<ActorController>() is { IsMainRole: true })
            AudioManager.PlayAndForget(AudioAsset, source);
        else if (curSoundCount < MaxOtherSounds)
            ScriptablePool.Instance.Load(AudioAsset, asset => PlayLimited(asset, source));
    }

    private static void PlayLimited(DataAsset? asset, Transform source)
    {
        if (asset == null)
        {
            Logger.LogWarning("Not correct audioAsset");
            return;
        }
        if (asset is not AudioItem definition)
            Logger.LogWarning("Cannot convert audioAsset");
        else if (source != null)
            Scheduler.RunCoroutine(CountWhilePlaying(AudioManager.Play(definition, source)));
        ScriptablePool.Instance.Free(asset);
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
}
