/*
 * Starts sounds and keeps their controllers in one list until they end. Each Play asks the item
 * for a controller through Prepare, places it, and hands it to Begin, which starts and lists it.
 * OnFrame then updates what still plays and finishes the rest. The overloads that take an AssetID
 * load the item in a coroutine first and free it after the sound.
 */
using System.Collections;
using System.Numerics;

namespace Brennik;

/// <summary>Plays sounds and updates them until they end.</summary>
[ScriptOpen]
public sealed class AudioManager : PersistentSingleton<AudioManager>
{
    private static readonly Logger Logger = LogSystem.GetLogger("AudioManager");

    /// <summary>
    /// May also hold the dummy of a refused sound, until the next frame removes it.
    /// </summary>
    private readonly List<IAudioController> controllers = [];
    private AudioSourcePool sourcePool = null!;

    public static IAudioPlayer Play(AudioItem item) => Play(item, Vector3.Zero);

    public static IAudioPlayer Play(AudioItem item, Vector3 position)
    {
        var controller = Prepare(item);
        // The item has only prepared the controller, so the sound is already in its place when
        // Begin starts it.
        controller.SetPosition(position);
        return Instance.Begin(controller);
    }

    /// <summary>Plays a sound that follows an object; none if that was destroyed, perhaps while the sound was loading.</summary>
    public static IAudioPlayer Play(AudioItem item, Transform? trans)
    {
        // A destroyed object equals null but is still a reference. A plain null passes this test
        // and plays without following anything.
        if (!ReferenceEquals(trans, null) && trans == null)
            return AudioDummyController.Default;
        var controller = Prepare(item);
        if (trans != null)
            controller.SetPosition(trans.Position);
        controller.SetTransform(trans);
        return Instance.Begin(controller);
    }

    public static void PlayAndForget(AudioItem item) => Play(item);

    public static void PlayAndForget(AudioItem item, Vector3 position) => Play(item, position);

    public static void PlayAndForget(AudioItem item, Transform? trans) => Play(item, trans);

    public static void PlayAndForget(string bundle, string asset) => PlayAndForget(new AssetID(bundle, asset));

    public static void PlayAndForget(string bundle, string asset, Vector3 position) => PlayAndForget(new AssetID(bundle, asset), position);

    public static void PlayAndForget(string bundle, string asset, Transform? trans) => PlayAndForget(new AssetID(bundle, asset), trans);

    public static void PlayAndForget(AssetID assetID) => PlayAndForget(assetID, Vector3.Zero);

    public static void PlayAndForget(AssetID assetID, Vector3 position) => Scheduler.RunCoroutine(LoadAndPlay(assetID, item => Play(item, position)));

    public static void PlayAndForget(AssetID assetID, Transform? trans) => Scheduler.RunCoroutine(LoadAndPlay(assetID, item => Play(item, trans)));

    public static void StopAll()
    {
        // Stopped controllers stay in the list, since they may still fade out; OnFrame removes
        // them once they are silent.
        if (InstanceExisted)
            Instance.controllers.ForEach(static controller => controller.Stop());
    }

    protected override void OnCreate()
    {
        var cacheRoot = new GameObject("Audio Source Pool").Transform;
        cacheRoot.SetParent(Transform);
        sourcePool = new AudioSourcePool(Transform, cacheRoot);
    }

    protected override void OnFrame()
    {
        // Closes the gaps in place and keeps the order. If the second of A, B, C has ended, A
        // stays at 0, C moves to 1, and RemoveRange takes the one entry left over at 2.
        var kept = 0;
        for (var i = 0; i < controllers.Count; i++)
        {
            var controller = controllers[i];
            if (controller.IsPlaying)
            {
                controller.Update();
                controllers[kept++] = controller;
            }
            else
            {
                // Gives the source back to the pool and the place back to the limits of the item
                // and its group, so a full item can play again only after this.
                controller.FinshAudio();
            }
        }
        controllers.RemoveRange(kept, controllers.Count - kept);
    }

    protected override void OnDestroy()
    {
        controllers.ForEach(static controller => controller.Stop());
        base.OnDestroy();
    }

    private static IAudioController Prepare(AudioItem item)
    {
        Log.Assert(item != null, "There is no sound to play.");
        // A missing item is answered with the dummy, so the callers can go on as usual.
        return item != null ? item.Play(Instance.sourcePool) : AudioDummyController.Default;
    }

    /// <summary>Plays a sound that it keeps loaded until that has finished.</summary>
    internal static IEnumerator LoadAndPlay(AssetID assetID, Func<AudioItem, IAudioPlayer> play)
    {
        var loading = ScriptablePool.Instance.Load(assetID);
        // The error and the loaded object are read only after this wait.
        yield return loading;
        if (!string.IsNullOrEmpty(loading.Error))
        {
            Logger.LogError("PlayAndForget {0} failed: {1}", assetID, loading.Error);
            yield break;
        }
        // The pool would unload the clips under a long sound.
        if (loading.LoadedObject is AudioItem item)
            yield return play(item).WaitFinish();
        else
            Logger.LogError("PlayAndForget {0} failed: {1}", assetID, "it is no sound.");
        // Matches the load above, also for an asset of the wrong type. A failed load has left
        // before this.
        if (loading.LoadedObject != null)
            ScriptablePool.Instance.Free(loading.LoadedObject);
    }

    private IAudioPlayer Begin(IAudioController controller)
    {
        // Has to be started before the next OnFrame, which finishes whatever isn't playing.
        controller.Play();
        controllers.Add(controller);
        return controller;
    }
}
